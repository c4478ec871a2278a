// The Import Group Codes Wizard: registers the codes of another set in one of the selected client's sets,
// or deletes all codes of one.
#pragma once

#include "classes/wizard.h"
#include "exchange/groups/group_sources.h"

namespace exchange {

struct GroupImport {
    enum Option { OtherSet = 1, OtherFile, ReadyMade, Delete };

    int lnImportType = OtherSet;
    int lnGrpDest = 1;
    int lnGrpSource = 1;        // its place in the list, from 1
    QString lcImportFile = {};  // the other client file's .B3
};

void file_groups_import(GroupImport choices = {}, int lnFormNo = 1);

class GroupImportStep : public classes::WizardStep {
    Q_OBJECT
   protected:
    GroupImportStep(classes::Wizard& wizard, GroupImport& choices, const char* name,
                    const QString& heading, const QString& description);

    void showStepCount();  // which depends on the option
    void viewCodes(const std::vector<accounts::GroupCode>& codes);

    GroupImport& choices_;

   private:
    const int step_;
};

class FILE_GROUPS_IMPORT1 : public GroupImportStep {
    Q_OBJECT
   public:
    FILE_GROUPS_IMPORT1(classes::Wizard& wizard, GroupImport& choices);

   protected:
    void next() override;

   private:
    void showOption();
    void delete_codes();
};

class FILE_GROUPS_IMPORT2 : public GroupImportStep {
    Q_OBJECT
   public:
    FILE_GROUPS_IMPORT2(classes::Wizard& wizard, GroupImport& choices);

   protected:
    bool verify() override;

   private:
    void chooseFile();

    classes::a_commandbutton* cmdImportFile;
};

class FILE_GROUPS_IMPORT3 : public GroupImportStep {
    Q_OBJECT
   public:
    FILE_GROUPS_IMPORT3(classes::Wizard& wizard, GroupImport& choices,
                        std::vector<GroupSource> sources);

   protected:
    void next() override;

   private:
    std::vector<accounts::GroupCode> chosenCodes() const;
    void import_groups();

    const std::vector<GroupSource> sources_;
    classes::a_combobox* cboSource;
};

}  // namespace exchange
