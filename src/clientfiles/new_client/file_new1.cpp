#include "clientfiles/new_client/file_new1.h"

#include "classes/controls/a_pathbox.h"
#include "classes/controls/labels.h"
#include "classes/look.h"
#include "classes/storable_texts.h"
#include "clientfiles/file_commands.h"
#include "clientfiles/listing/file_list_messages.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_tables.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"

namespace clientfiles {

using namespace classes;
using core::asking;
using core::Button;
using core::Icon;

namespace {

const QString InvalidCharacters = "\\ / : * ? \" < > | .";
const QStringList ReservedWords = {"COPRO", "COA", "LUPS", "CTH", "CTD", "JTH", "JTD", "JRLS"};
constexpr int ShortestForDefaultChart = 3;

bool refuse(const QString& title, const QString& text, Icon icon = Icon::Exclamation) {
    asking().tell(title, text, icon);
    return false;
}

}  // namespace

FILE_NEW1::FILE_NEW1(Wizard& wizard, NewClient& client)
    : WizardStep(wizard, {.name = "FILE_NEW1",
                          .caption = "New Client Wizard",
                          .heading = "New File & Client Information",
                          .description = {},
                          .buttons = Buttons::Previous}),
      client_(client),
      format_(Icon::Stop) {
    setMinimumSize(Size);
    fields->addWide(fileSection());
    fields->addWide(clientSection());
}

void FILE_NEW1::shown() { txtFileName->setFocus(); }

QWidget* FILE_NEW1::fileSection() {
    txtFolder = new a_pathbox("txtFolder");
    txtFolder->setText(client_.lcDataDir);
    auto* cmdFolder = new a_dots_button("cmdFolder");
    connect(cmdFolder, &QPushButton::clicked, this, &FILE_NEW1::chooseFolder);
    txtFileName = holds(new a_textbox("txtFileName", FileListTable::NameWidth, a_textbox::OneValue),
                        client_.lcFileName);
    txtFileName->valid = [this](LeftBy) { return nameLeft(), true; };

    auto* section = new QGroupBox("Folder and Filename for the New File");
    auto* lines = new QGridLayout(section);
    lines->setSpacing(look::SmallGap);
    lines->addWidget(new a_label("Folder ( folder length is limited to 80 characters )"), 0, 0);
    lines->addWidget(txtFolder, 1, 0, 1, 2);
    lines->addWidget(cmdFolder, 1, 2);
    lines->addWidget(new a_label("Filename ( limited to 40 characters in length )"), 2, 0);
    lines->addWidget(txtFileName, 3, 0);
    lines->addWidget(new a_label("(No Extension Required)"), 3, 1);
    lines->setColumnStretch(1, 1);
    return section;
}

QWidget* FILE_NEW1::clientSection() {
    auto* txtSetup = new a_datebox("txtSetup");
    txtSetup->setDate(client_.ldSetup);
    txtSetup->setReadOnly(true);
    // What is proposed there gives way to what is typed. After that, it is a text like others.
    txtCompany = holds(new a_textbox("txtCompany", 50, a_textbox::OneValue), client_.lcCompany);
    connect(txtCompany, &QLineEdit::textEdited, this,
            [this] { txtCompany->setContent(a_textbox::FreeText); });
    holds(format_.spnACLen, client_.lnACLen);
    holds(format_.txtACPic, client_.lcACPic);

    auto* section = new QGroupBox("Client Information");
    auto* lines = new Fields(section);
    lines->add("Co&mpany", txtCompany);
    lines->add("&Year-End", {holds(new a_cntdatepicker("cntYr_End"), client_.ldYr_End),
                             captionInLine("Created", txtSetup), txtSetup});
    lines->add("Federal &ID#",
               txtFID = holds(new a_textbox("txtFID", 15, a_textbox::OneValue), client_.lcFID));
    lines->add("&Entity Type", holds(new a_entity_type("cboEntity"), client_.lcEntity));
    format_.addTo(*lines);
    lines->addWide(new a_label(
        "If you do not have a chart of accounts or do not intend to import a chart of accounts,\n"
        "mark this checkbox to speed up the process of creating your chart of accounts."));
    lines->addWide(
        holds(new a_checkbox("chkDefaultCOA", "Add &SAMPLE Chart of Accounts to this file?"),
              client_.llDefaultCOA));
    return section;
}

void FILE_NEW1::chooseFolder() {
    const QString folder = asking().chooseFolder({.title = "Create File in Folder:",
                                                  .prompt = "Select Folder",
                                                  .folder = core::settings().gcDataDir});
    if (core::storedPath(folder).size() > FileListTable::FolderWidth)
        asking().tell("FOLDER NAME EXCEEDS MAX OF 80 CHARACTERS!",
                      "The folder you selected is OVER 80 characters in length.  The maximimum "
                      "length is 80 characters.\n\nSelect a folder with a shorter name!" +
                          otherLettersIn(folder));
    else if (!folder.isEmpty())
        txtFolder->setText(client_.lcDataDir = folder);
}

void FILE_NEW1::nameLeft() {
    QString name = txtFileName->text();
    if (name.contains('.')) name.truncate(name.lastIndexOf('.'));
    txtFileName->setText(name = name.trimmed());
    if (name.isEmpty()) return;
    if (!core::FNAME_OK(name))
        asking().tell("Filename Invalid!",
                      "The new filename you entered contains one or more of the following invalid "
                      "characters: \n\n" +
                          InvalidCharacters,
                      Icon::Stop);
    // Who chooses the folder first has left the box once before he has typed a name.
    else if (txtCompany->text().startsWith(NewClient::NoCompanyYet) ||
             txtCompany->text() == NewClient::NoNameYet)
        txtCompany->setText(name);
}

bool FILE_NEW1::verify() {
    const bool hasName = isGoodName() && mayBeOverwritten(client_);
    if (!hasName) txtFileName->setFocus();
    const bool suits = !client_.llDefaultCOA || suitsDefaultChart();
    return hasName && suits && hasRoomForFormat() && canBeStored({txtCompany, txtFID});
}

bool FILE_NEW1::isGoodName() const {
    const QString name = client_.lcFileName.trimmed();
    if (name.isEmpty())
        return refuse("FILE NAME CAN NOT BE LEFT BLANK!",
                      "File name can not be left blank!  You will need to enter a file name.");
    if (!core::FNAME_OK(name))
        return refuse("FILE NAME CONTAINS INVALID CHARACTERS!",
                      "The filename you entered \n\n" + name +
                          "\n\ncontains one or more of the following invalid characters:\n" +
                          InvalidCharacters + "\n\nYou will need to enter a different file name!");
    if (ReservedWords.contains(name.toUpper()))
        return refuse("FILE NAME IS A RESERVED WORD!",
                      "The file name you entered \n\n" + name +
                          "\n\n is a RESERVED word within this application!  You will need to "
                          "enter a different file name.");
    // Letters that tables don't know take more room in the File Listing.
    if (core::storedPath(name).size() > FileListTable::NameWidth)
        return refuse("FILE NAME TOO LONG!",
                      "The file name is limited to 40 characters!  You will need to enter a "
                      "shorter file name." +
                          otherLettersIn(name));
    return true;
}

bool mayBeOverwritten(NewClient& client) {
    const auto there = clientThere(client.stem());
    if (there &&
        !asking().agree("DUPLICATE FILE!  OK TO OVERWRITE?",
                        "A file with the name you entered already exists in this folder.\n\nDO "
                        "YOU WISH TO OVERWRITE THIS FILE?",
                        Button::No))
        return refuse("ENTER NEW FILE NAME!",
                      "You will need to enter a new file name or click the CANCEL button.");
    client.agreedToLose = there;
    return true;
}

// Its end would be left out without a word.
bool FILE_NEW1::hasRoomForFormat() const {
    if (client_.lcACPic.size() <= client_.lnACLen) return true;
    format_.txtACPic->setFocus();
    return refuse("ACCOUNT LENGTH MISMATCH",
                  "The account format you entered is longer than the account length.  Please "
                  "change the account length or the account format.",
                  Icon::Information);
}

bool FILE_NEW1::suitsDefaultChart() const {
    const bool isLongEnough =
        client_.lnACLen >= ShortestForDefaultChart ||
        refuse("ACCOUNT LENGTH MISMATCH",
               "The default chart of accounts cannot be used with an account length of less than "
               "3.  Please change the account length or deselect the default chart of accounts "
               "option.",
               Icon::Information);
    const bool isFormatWanted =
        !client_.lcACPic.contains('A') ||
        asking().show(
            {"ACCOUNT NUMBER FORMAT MISMATCH!",
             "The default chart of accounts will not match the account number format you "
             "entered because the default chart of accounts only uses numeric "
             "digits.\n\nClick OK to create file or CANCEL to change your account format.",
             Icon::Information, core::Buttons::OkCancel}) == Button::Ok;
    return isLongEnough && isFormatWanted;
}

}  // namespace clientfiles
