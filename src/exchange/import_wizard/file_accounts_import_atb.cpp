#include "exchange/import_wizard/file_accounts_import_atb.h"

#include "classes/controls/labels.h"
#include "classes/controls/paragraph.h"
#include "exchange/wizards.h"

namespace exchange {

using namespace classes;

FILE_ACCOUNTS_IMPORT_ATB::FILE_ACCOUNTS_IMPORT_ATB(AtbMapping& mapping,
                                                   const core::Numbered<bool, 3>& llBook)
    : a_form("FILE_ACCOUNTS_IMPORT_ATB", "Import Chart of Accounts from ATB File") {
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, [this] {
        values_.store();
        llOK2Continue = true;
        release();
    });

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(makeHeading("Options when importing from an ATB data file."));
    parts->addWidget(section("[  Map ATB Books to ZRV Books  ]", {books(mapping, llBook)}));
    parts->addWidget(section("[  Map ATB Group Codes to ZRV Group Codes  ]", {groups(mapping)}));
    parts->addWidget(makeParagraph(
        "*  ATB allowed only one W/P Reference; however, ZRV allows a separate W/P Reference for "
        "each book.  The W/P Reference number will be imported for all books you select.",
        100));
    parts->addLayout(dialogButtons({cmdOK}));
}

a_combobox* FILE_ACCOUNTS_IMPORT_ATB::numbered(const QByteArray& name, const QStringList& texts,
                                               int& chosen) {
    auto* list = new a_combobox(name);
    for (const QString& text : texts)
        list->add(text, list->count() + 1);
    return values_.hold(list, chosen);
}

QWidget* FILE_ACCOUNTS_IMPORT_ATB::books(AtbMapping& mapping,
                                         const core::Numbered<bool, 3>& llBook) {
    const core::SelectedClient& client = core::selectedClient();
    std::vector<std::vector<QWidget*>> rows;
    for (int n = 1; n <= llBook.count; ++n) {
        const bool isUsed = n <= client.gnNO_BOOKS;
        const QString type = isUsed ? client.gcBT[n] : QString();
        const QByteArray number = QByteArray::number(n);
        a_combobox* cboATB = numbered(
            "cboATB" + number, {"Ending Balance", "Federal Book", "State Book", "Other Book"},
            mapping.lnBK_ATB2ZRV[n]);
        cboATB->setId(type == "TX"   ? AtbMapping::FederalBook
                      : type == "BK" ? AtbMapping::OtherBook
                                     : AtbMapping::EndingBalance);
        cboATB->setEnabled(isUsed && llBook[n]);
        auto* chkWPREF = values_.hold(new a_checkbox("chkWPREF" + number, {}), mapping.llWPREF[n]);
        chkWPREF->setEnabled(isUsed);
        const QString caption = isUsed ? ".  " + bookCaption(n) : ". - Not Used!";
        rows.push_back({new a_label(number + caption, "lblBook" + number), cboATB, chkWPREF});
    }
    return inColumns({"ZRV Books", "ATB Books ", "W/P Ref  *"}, rows);
}

QWidget* FILE_ACCOUNTS_IMPORT_ATB::groups(AtbMapping& mapping) {
    QStringList texts;
    for (int group = 1; group <= AtbGroups; ++group)
        texts += QString("ATB Group %1 - %2").arg(group).arg(mapping.llG[group] ? "USED" : "EMPTY");

    auto* container = new a_container("cntGroups");
    auto* fields = new Fields(container);
    fields->setContentsMargins(RoomToRound);
    for (int set = 1; set <= mapping.lnG_ATB2ZRV.count; ++set) {
        if (set == 6) fields->nextColumn();
        fields->add(core::selectedClient().gcGPrompt[set].trimmed().replace("&", "&&"),
                    numbered("cboG" + QByteArray::number(set), texts, mapping.lnG_ATB2ZRV[set]));
    }
    return container;
}

}  // namespace exchange
