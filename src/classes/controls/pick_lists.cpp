#include "classes/controls/pick_lists.h"

#include "core/client/selected_client.h"
#include "core/dates.h"

namespace classes {

namespace {

void number(a_combobox& list, const QStringList& texts) {
    list.turn_on_off = false;
    for (const QString& text : texts)
        list.add(text, list.count() + 1);
    list.setCurrentIndex(0);
}

}  // namespace

a_entity_type::a_entity_type(const char* name) : a_combobox(name) {
    turn_on_off = false;
    add("I  - Individual", "I");
    add("S - Sub-S Corporation", "S");
    add("P - Partnership", "P");
    add("C - Corporation", "C");
    add("N - Not for Profit", "N");
    add("O - Other", "O");
}

a_cashflow::a_cashflow(const char* name) : a_combobox(name) {
    add("  - Not Applicable", " ");
    add("O  - Operating - Affects Cash", "O");
    add("Z - Operating - Zero Cash Affect", "Z");
    add("I - Investing", "I");
    add("F - Financing", "F");
    add("C - Cash Account", "C");
}

a_states::a_states(const char* name) : a_combobox(name) {
    turn_on_off = false;
    constexpr const char* States[][2] = {
        {"AK", "Alaska"},         {"AL", "Alabama"},        {"AZ", "Arizona"},
        {"AR", "Arkansas"},       {"CA", "California"},     {"CO", "Colorado"},
        {"CT", "Connecticut"},    {"DE", "Delaware"},       {"DC", "District Of Columbia"},
        {"FL", "Florida"},        {"GA", "Georgia"},        {"HI", "Hawaii"},
        {"ID", "Idaho"},          {"IL", "Illinois"},       {"IN", "Indiana"},
        {"IA", "Iowa"},           {"KS", "Kansas"},         {"KY", "Kentucky"},
        {"LA", "Louisiana"},      {"ME", "Maine"},          {"MD", "Maryland"},
        {"MA", "Massachusettes"}, {"MI", "Michigan"},       {"MN", "Minnesota"},
        {"MS", "Mississippi"},    {"MO", "Missouri"},       {"MT", "Montana"},
        {"NE", "Nebraska"},       {"NV", "Nevada"},         {"NH", "New Hampshire"},
        {"NJ", "New Jersey"},     {"NM", "New Mexico"},     {"NY", "New York"},
        {"NC", "North Carolina"}, {"ND", "North Dakota"},   {"OH", "Ohio"},
        {"OK", "Oklahoma"},       {"OR", "Oregon"},         {"PA", "Pennsylvania"},
        {"RI", "Rhode Island"},   {"SC", "South Carolina"}, {"SD", "South Dakota"},
        {"TN", "Tennessee"},      {"TX", "Texas"},          {"UT", "Utah"},
        {"VT", "Vermont"},        {"VA", "Virginia"},       {"WA", "Washington"},
        {"WV", "West Virginia"},  {"WI", "Wisconsin"},      {"WY", "Wyoming"}};
    for (const auto& [code, state] : States)
        addColumns(code, state, code);
    setCurrentIndex(-1);
}

a_ptf_types::a_ptf_types(const char* name) : a_combobox(name) {
    addColumns("PDF", "Adobe Acrobat File", "PDF");
    addColumns("DOC", "Word (version 2000 or higher)", "FDOC");
    addColumns("RTF", "Word (version 97 or higher)", "FRTF");
    addColumns("XLS", "Excel (verson 2000 or higher)", "XLS");
    addColumns("TXT", "Plain text file", "PLAIN");
    addColumns("HTML", "Hypertext markup file", "HTML");
    addColumns("XML", "XML document file", "XML");
}

QString a_ptf_types::withoutExtension(const QString& name) const {
    const qsizetype stop = name.lastIndexOf('.');
    const bool isType = stop >= 0 && findText(name.mid(stop + 1), Qt::MatchFixedString) >= 0;
    return isType ? name.left(stop) : name;
}

a_filelist_sort::a_filelist_sort(const char* name) : a_combobox(name) {
    number(*this, {"Company Name", "Year-End - Descending", "Year-End - Ascending",
                   "Last Modified - Descending", "Last Modified - Ascending", "Entity", "File Name",
                   "Folder (located in)"});
}

a_assetlist_sort::a_assetlist_sort(const char* name) : a_combobox(name) {
    QStringList texts{"Account Number", "Account Type"};
    for (int i = 1; i <= 10; ++i)
        texts += core::selectedClient().gcGPrompt[i];
    number(*this, texts << "Setup Date");
}

a_assetlist_searchby::a_assetlist_searchby(const char* name) : a_combobox(name) {
    number(*this,
           {"Same as Sort", "Account Name", "Beginning Balance - equal to the amount entered",
            "Beginning Balance - less than the amount entered",
            "Beginning Balance - greater than the amount entered",
            "Adjusted Trial Balance - equal to the amount entered",
            "Adjusted Trial Balance - less than the amount entered",
            "Adjusted Trial Balance - greater than the amount entered",
            "Accounts with journal entries"});
}

a_books::a_books(const char* name) : a_combobox(name) {
    const core::SelectedClient& client = core::selectedClient();
    QStringList texts;
    for (int i = 1; i <= client.gnNO_BOOKS; ++i)
        texts += client.gcBT[i] + " - " + client.gcBTD[i];
    number(*this, texts);
}

a_period::a_period(const char* name) : a_combobox(name) {
    const core::SelectedClient& client = core::selectedClient();
    QStringList texts{core::SayDate(client.gdYr_End, 9)};
    for (int i = 1; i <= client.gcPYPrompt.count; ++i)
        texts += client.priorYear(i);
    number(*this, texts);
}

a_detail_summary::a_detail_summary(const char* name) : a_combobox(name) {
    number(*this, {"Detail", "Summary"});
}

}  // namespace classes
