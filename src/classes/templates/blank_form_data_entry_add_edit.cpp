#include "classes/templates/blank_form_data_entry_add_edit.h"

#include "classes/lists/list_rows.h"
#include "classes/lists/lookup.h"
#include "core/accounts.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/clock.h"
#include "core/ledger/account_numbers.h"
#include "tables/query.h"

namespace classes {

using core::asking;
using core::Member;

blank_form_data_entry_add_edit::blank_form_data_entry_add_edit(const QString& stem,
                                                               std::function<void()> openReports)
    : EntryScreen("blank_form_data_entry_add_edit", "Accounts", core::openMember(stem, Member::COA),
                  {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}}),
      openReports_(std::move(openReports)),
      codes_(core::openMember(stem, Member::LUPS)) {
    table_description = "account";
    auto* fields = addFields();
    fields->add("Date Added", shows("SETUP", new a_datebox("txtSetup")));
    fields->add("Account N&umber", txtACNO = edits("ACNO", new a_textbox("txtACNO", 20)));
    txtACNO->setAccountNumbers();
    fields->add("Account Na&me", txtACNA = edits("ACNA", new a_textbox("txtACNA", 40)));
    txtG1 = edits("G1", new a_textbox("txtG1", 25));
    fields->add("&Group Code", {txtG1, looksUp("cmdLU_G1", txtG1, [this] {
                                    return pickCode("G1", "CODE", "Group Code");
                                })});
    txtG1S = edits("G1S", new a_textbox("txtG1S", 25));
    fields->add("Sub-Group C&ode", {txtG1S, looksUp("cmdLU_G1S", txtG1S, [this] {
                                        return pickCode("G1S", "SCODE", "Sub-Group Code");
                                    })});
    txtG1->setCapitals();
    txtG1S->setCapitals();
    addButtons({Add, Edit, Next, Prior, Search, Reports, Browse, Delete, Cancel});
}

void blank_form_data_entry_add_edit::setDefaults(tables::Record& account) {
    account.set(account.layout().field("SETUP"), core::today());
}

// The key of a record that others may refer to stays.
void blank_form_data_entry_add_edit::begun() { txtACNO->setEnabled(de_status == Status::ADD); }

bool blank_form_data_entry_add_edit::verify_data() {
    const struct {
        a_textbox* box;
        const char *title, *text;
    } required[] = {
        {txtACNO, "ACCOUNT NUMBER REQUIRED", "The account number must be entered!"},
        {txtACNA, "ACCOUNT NAME REQUIRED", "The account name must be entered!"},
    };
    for (const auto& [box, title, text] : required)
        if (box->isEmpty()) {
            asking().tell(title, text);
            box->setFocus();
            return false;
        }
    return true;
}

bool blank_form_data_entry_add_edit::verify_key() {
    if (!core::findAccount(table(), txtACNO->text())) return true;
    asking().tell("DUPLICATE ITEM ENTERED!",
                  "The ITEM you entered has already been entered in the file!");
    txtACNO->setFocus();
    return false;
}

// Entries that name it would lose their account.
bool blank_form_data_entry_add_edit::mayStillDelete() {
    if (!core::isNamedAnywhere(core::stemOf(table().path()), txtACNO->text())) return true;
    asking().tell("UNABLE TO DELETE ACCOUNT NUMBER!",
                  "Transactions, adjustments, journals or closing accounts name this account.");
    return false;
}

// New accounts get a key of their own, which nobody else may draw meanwhile.
tables::RecordNumber blank_form_data_entry_add_edit::writeRecord() {
    if (de_status == Status::EDIT) return EntryScreen::writeRecord();
    tables::Record account = record();
    if (core::appendAccount(table(), account)) return verify_key(), 0;
    return account.number();
}

QString blank_form_data_entry_add_edit::pickCode(const char* FTYPE, const char* field,
                                                 const QString& caption) {
    tables::Filter only = tables::isEqual(codes_.field("FTYPE"), QString(FTYPE));
    const bool isSubGroup = QByteArray(field) == "SCODE";
    if (isSubGroup) only = tables::both(only, tables::isEqual(codes_.field("CODE"), txtG1->text()));
    const tables::RowList distinct = tables::select(codes_, {field}, only).distinct(field);
    LOOKUP codes(caption, std::make_unique<ListRows>(
                              distinct, std::vector<ListRows::Column>{{field, caption}}));
    if (codes.isEmpty()) {
        asking().tell("NO PRIOR ENTRIES TO LOOKUP!",
                      "There are no prior codes entered for this group code to lookup!");
        return {};
    }
    codes.startWith(isSubGroup ? txtG1S->text() : txtG1->text());
    codes.run();
    return codes.lcNewValue1;
}

void blank_form_data_entry_add_edit::search() {
    const auto sought = asking().askText({"Search", "Account Number"});
    if (!sought) return;
    const int row = records.find(sought->trimmed().toUpper());
    if (row >= 0)
        goTo(records.numberAt(row));
    else
        asking().tell("RECORD NOT FOUND!", "The account requested was NOT found!");
}

void blank_form_data_entry_add_edit::browse() {
    LOOKUP accounts("Accounts Lookup", table(),
                    {{"ACNO", "Account Number"}, {"ACNA", "Account Name"}});
    accounts.startWith(txtACNO->text());
    accounts.run();
    if (accounts.record) goTo(accounts.record);
}

}  // namespace classes
