#include "exchange/import_wizard/layout_dialogs.h"

#include "classes/look.h"
#include "exchange/wizards.h"

namespace exchange {

using namespace classes;

namespace {

void warnOfOstrelTypes() {
    core::asking().tell(
        "WARNING - REVIEW ACCOUNT TYPES!",
        "NOTE - Ostrel ONLY allows you to identify accounts as assets, liabilities, revenues, and "
        "expenses.  Equity accounts, such as, Retained Earnings, Capital, Drawing, etc. are NOT "
        "idenfied\n\nYou will need to change some of these account types to properly reflect "
        "current accounts from long-term accounts.  If you attempt to print the proforma financial "
        "statements, they may not be properly formatted unless the accounts types are corrected.");
}

}  // namespace

LayoutDialog::LayoutDialog(const char* name, const QString& kindOfFile)
    : a_form(name, "Import Chart of Accounts - " + kindOfFile + " File") {}

LayoutDialog::Rows LayoutDialog::fieldRows(const Rows& boxes, const QString& balance) {
    const core::SelectedClient& client = core::selectedClient();
    const QStringList texts[] = {
        {"1.  Account Number", QString("%1 characters").arg(client.gnACLEN), client.gcACPIC},
        {"2.  Account Name", QString("%1 characters").arg(NameWidth), "alphanumeric"},
        {"3.  " + balance, QString("%1 digits").arg(BalanceWidth), "9999999999999.99"}};
    Rows rows;
    for (const QStringList& line : texts) {
        const std::vector<QWidget*>& own = boxes[rows.size()];
        std::vector<QWidget*>& row = rows.emplace_back();
        for (const QString& text : line)
            row.push_back(new a_label(text));
        row.insert(row.end(), own.begin(), own.end());
    }
    return rows;
}

void LayoutDialog::arrange(const QStringList& headingsOfBoxes, const Rows& rows,
                           const QWidgetList& below) {
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    connect(cmdOK, &QPushButton::clicked, this, [this] {
        store();
        const char* wrong = check();
        if (!wrong) return release();
        values_.show();
        findChild<QWidget*>(wrong)->setFocus();
    });

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(
        inColumns(QStringList{"ZRV Field Name", "Max Length", "Format "} + headingsOfBoxes, rows));
    parts->addSpacing(look::Gap);
    for (QWidget* part : below)
        parts->addWidget(part);
    parts->addLayout(new Buttons({cmdOK}));
}

void LayoutDialog::QueryUnload() {
    write_buffer();
    store();
    release();
}

FILE_ACCOUNTS_IMPORT_CSV::FILE_ACCOUNTS_IMPORT_CSV(CsvLayout& layout)
    : LayoutDialog("FILE_ACCOUNTS_IMPORT_CSV", "CSV"), layout_(layout) {
    const auto spinner = [this](const char* name, int& field) {
        return values_.hold(new a_spinner(name, 1, 100), field);
    };
    arrange({"Field # in CSV File?"}, fieldRows({{spinner("spnACNO", layout.loc_acno)},
                                                 {spinner("spnACNA", layout.loc_acna)},
                                                 {spinner("spnBB", layout.loc_bb)}}));
}

FILE_ACCOUNTS_IMPORT_XLS::FILE_ACCOUNTS_IMPORT_XLS(XlsLayout& layout, bool llPriorYr)
    : LayoutDialog("FILE_ACCOUNTS_IMPORT_XLS", "Excel (XLS)"), layout_(layout) {
    if (llPriorYr) layout.col_at.clear();
    const auto column = [this](const char* name, QString& letters) {
        auto* box = new a_textbox(name, 2);
        box->setMask("AA", true);
        return values_.hold(box, letters);
    };
    Rows rows = fieldRows({{column("txtCOL_ACNO", layout.col_acno)},
                           {column("txtCOL_ACNA", layout.col_acna)},
                           {column("txtCOL_BB", layout.col_bb)}},
                          llPriorYr ? "Prior Year Balance" : "Beginning Balance");
    a_textbox* txtCOL_AT = column("txtCOL_AT", layout.col_at);
    txtCOL_AT->setEnabled(false);
    rows.push_back({new a_label("4.  Account Type "), nullptr, nullptr, txtCOL_AT});

    auto* chkSkipLine1 = values_.hold(
        new a_checkbox("chkSkipLine1",
                       "Do not import first line in Excel spreadsheet (contains field names)?"),
        layout.skipline1);
    auto* chkImportTypes = values_.hold(
        new a_checkbox("chkImportTypes", "Import account types?  (Ostrel only)"), llImportTypes);
    chkImportTypes->setEnabled(!llPriorYr);
    chkImportTypes->changed = [=] {
        if (chkImportTypes->isChecked())
            warnOfOstrelTypes();
        else
            txtCOL_AT->setText({});
        txtCOL_AT->setEnabled(chkImportTypes->isChecked());
    };
    arrange({"Column in XLS File?"}, rows, {chkSkipLine1, chkImportTypes});
}

void FILE_ACCOUNTS_IMPORT_XLS::store() {
    values_.store();
    layout_.col_at = llImportTypes ? layout_.col_at.trimmed() : QString();
}

FILE_ACCOUNTS_IMPORT_TXT::FILE_ACCOUNTS_IMPORT_TXT(TxtLayout& layout)
    : LayoutDialog("FILE_ACCOUNTS_IMPORT_TXT", "Fixed Length ASCII (TXT)"), layout_(layout) {
    const auto boxes = [this](const QByteArray& field, int& start, int& length) {
        return std::vector<QWidget*>{
            values_.hold(new a_numberbox("txtSTART_" + field, "999"), start),
            values_.hold(new a_numberbox("txtLEN_" + field, "99"), length)};
    };
    arrange({"Start Column", "Length"},
            fieldRows({boxes("ACNO", layout.start_acno, layout.len_acno),
                       boxes("ACNA", layout.start_acna, layout.len_acna),
                       boxes("BB", layout.start_bb, layout.len_bb)}));
}

}  // namespace exchange
