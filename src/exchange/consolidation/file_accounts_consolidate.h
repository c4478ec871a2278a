// Consolidate Trial Balances: the files that are added to the selected one, and where the result goes.
#pragma once

#include "classes/a_form.h"
#include "classes/controls/a_pathbox.h"
#include "classes/lists/a_entrygrid.h"
#include "exchange/consolidation/consolidate.h"
#include "exchange/consolidation/consolidation_list.h"

namespace exchange {

class FILE_ACCOUNTS_CONSOLIDATE : public classes::a_form {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_CONSOLIDATE();

    QString lcFileSelected;  // the consolidated file, which is to be selected; empty: there is none

   private:
    ConsolidationList::Target shownTarget() const;
    void showFiles(int row);
    void showCompany();
    void storeTicks();
    void chooseFolder();
    void addFile();
    void deleteFile();
    void giveUp() override;
    void keyPressEvent(QKeyEvent* event) override;

    // Each is false or empty when OK cannot go on, and has said why.
    bool acceptsTarget();
    bool isOtherFile(const QString& target) const;
    QStringList includedFiles();
    void proceed();
    bool write(const Consolidation& what);

    const QString stem_;
    ConsolidationList list_;
    std::vector<ConsolidationList::File> files_;
    tables::RowList rows_{"FILENAME C(70), INCLUDE L"};
    classes::a_textbox *txtConsolName, *txtCompany;
    classes::a_pathbox* txtConsolLoc;
    classes::a_entrygrid* grdFiles;
};

// Whether a file is added although its year end is not the primary file's.
class FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT : public classes::a_form {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT(const QString& lcConsolFileYrEnd,
                                           const QString& lcConsolFileName,
                                           const QString& lcPrimaryFileYrEnd);

    enum class Answer { Yes = 1, YesToAll, Exclude, Cancel };
    Answer lnAnswer = Answer::Exclude;  // also by the close box, but Esc is Cancel

   private:
    void giveUp() override { lnAnswer = Answer::Cancel, release(); }
    void keyPressEvent(QKeyEvent* event) override;
};

}  // namespace exchange
