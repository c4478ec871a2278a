// What the list of client files has to say while it is opened, filled and cleaned.
#pragma once

#include <QStringList>

#include "core/progress_note.h"

namespace clientfiles {

QString countText(qint64 count);  // "2,000"

using core::ProgressNote;

// What was met among the charts of accounts.
struct ChartTroubles {
    bool damaged = false;
    bool missing = false;
};
void tellAfterFilling(const ChartTroubles& met);
void tellAfterRefresh(const ChartTroubles& met);

// A sentence about letters that take more room than one sees; empty where there are none.
QString otherLettersIn(const QString& path);
void tellTooLong(const QStringList& stems);
void tellUnreachable(const QString& folder);
void tellNothingToClean();
void tellNotCleaned();
bool agreeToMakeAnew();  // a damaged list; says what follows from No

}  // namespace clientfiles
