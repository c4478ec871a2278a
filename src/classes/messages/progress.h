// Four ways to show how far a long piece of work has come. Each is on the screen at once, although the
// program works on, and answers true. No screen calls these; they belong to the system and stay.
#pragma once

#include <QString>

namespace classes {

// A small window with a bar. It is drawn anew only within one point above a multiple of five.
bool ProgBar(bool ll_IsActive, double ln_Percent_Done, const QString& lc_Message);
bool ProgBar();  // removes it

// The label lblWorking_1 of the open window working_1: the text alone, or with the count, which goes up.
bool UpdWorking_1(const QString& lcLabel);
bool UpdWorking_1(const QString& lcLabel, int& lnWorkingRec);

// As a notice: "Posting - 45 % completed."
bool Progress(double lnPercent, const QString& lcMessage);
bool Progress();  // clears it

// For reports that are put out page by page.
class progress {
   public:
    void updateProgress(int ta, int tb, double tc);  // report, page, per cent
};

}  // namespace classes
