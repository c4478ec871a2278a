// The facts of one record below each other, each behind its caption.
#include <array>

#include "core/client/entity.h"
#include "core/stored_paths.h"
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

class Facts {
   public:
    Facts() {
        layout.columns = {
            {"CAPTION"}, {"VALUE"}, {"GAP"}, {"CAPTION2"}, {.name = "VALUE2", .grows = true}};
    }

    void heading(const QString& caption) {
        layout.lines.push_back(across(layout, Style::Heading, text(caption)));
    }
    void add(const QString& caption, Content value, When when = {}) {
        layout.lines.push_back({Style::Plain,
                                {{"CAPTION", text(caption)}, {"VALUE", std::move(value), 4}},
                                std::move(when)});
    }
    void add(const QString& caption, const QByteArray& column, When when = {}) {
        add(caption, field(column), std::move(when));
    }

    Layout layout;
};

Content pathIn(const QByteArray& column) {
    return textOf([column](const Row& row) { return core::pathFromStored(row.text(column)); });
}

void addCompany(Facts& facts) {
    facts.heading("Company");
    facts.add("Name", "COMPANY");
    facts.add("Year End", "YR_END");
    facts.add("Entity",
              textOf([](const Row& row) { return core::GET_ENTITY_DESC(row.text("ENTITY")); }));
    facts.add("Federal ID", "FID");
    facts.add("Setup Date", "SETUP");
    facts.add("Last Backup", "LAST_BU");
    facts.add("Notes", "NOTES");
    facts.add("Document", pathIn("DOCPATH1"));
    facts.add("Document Notes", "DOCNOTES1");
}

void addBooks(Facts& facts) {
    facts.heading("Books");
    for (int book = 1; book <= 3; ++book) {
        const QByteArray code = "BT" + QByteArray::number(book);
        facts.add(QString("Book %1").arg(book), textOf([code](const Row& row) {
                      return row.text(code) + " - " + row.text(code + "D") +
                             (row.flag(code + "R") ? "  (rounded)" : "");
                  }),
                  [book](const Scope& scope) { return book <= scope.row().integer("NO_BOOKS"); });
    }
}

// Side by side, so that one page holds them across as well.
void addCaptions(Facts& facts) {
    Lines& lines = facts.layout.lines;
    lines.push_back(
        {Style::Heading, {{"CAPTION", text("Groups"), 2}, {"CAPTION2", text("Prior Years"), 2}}});
    for (int n = 1; n <= 10; ++n) {
        const QByteArray PROMPT = QByteArray::number(n) + "PROMPT";
        lines.push_back({Style::Plain,
                         {{"CAPTION", text(QString("Group %1").arg(n))},
                          {"VALUE", field("G" + PROMPT)},
                          {"CAPTION2", text(QString("Prior Year %1").arg(n))},
                          {"VALUE2", field("PY" + PROMPT)}}});
    }
}

// Over the record of the company profile.
Layout clientInformation(const Values&) {
    Facts facts;
    addCompany(facts);
    facts.heading("Account Numbers");
    facts.add("Length", "ACLEN");
    facts.add("Format", "ACPIC");
    const When hasDepartments = [](const Scope& scope) {
        return scope.row().integer("DEPTLEN") > 0;
    };
    facts.add("Department Start", "DEPTSTART", hasDepartments);
    facts.add("Department Length", "DEPTLEN", hasDepartments);
    addBooks(facts);
    addCaptions(facts);
    return facts.layout;
}

// In the order number, message, statement, procedure, line.
void addError(Facts& facts, const std::array<Content, 5>& error) {
    facts.layout.title = "ERROR REPORT";
    facts.heading("Error");
    const char* captions[] = {"Error Number", "Error Message", "Syntax", "Procedure",
                              "Line Number"};
    for (std::size_t place = 0; place < error.size(); ++place)
        facts.add(captions[place], error[place]);
}

Content handed(const Values& values, const char* name) {
    return [value = values.value(name)](const Scope&) { return value; };
}

void addComments(Facts& facts, Content comments) {
    facts.heading("Comments");
    facts.layout.lines.push_back(across(facts.layout, Style::Plain, std::move(comments)));
}

// Over one row of the error log.
Layout loggedError(const Values&) {
    Facts facts;
    facts.heading("Submitted by");
    facts.add("Name", "USERNAME");
    facts.add("Company", "COMPANY");
    facts.add("Phone", "PHONE");
    facts.add("Fax", "FAX");
    facts.add("Email Address", "EMAIL");
    facts.heading("Program");
    facts.add("Name", "VERDESC");
    facts.add("Version", "VERNUM");
    facts.add("Dated", "VERDATE");
    facts.add("Operating System", "OS");
    facts.add("Runtime Directory", "RTDIR");
    facts.add("Program Directory", "PDIR");
    addError(facts, {field("ERRNUM"), field("ERRMSG"), field("SYNTAX"), field("PROCEDURE"),
                     field("LINENO")});
    addComments(facts, field("COMMENTS"));
    return facts.layout;
}

// Over any one row: all that it prints are values of the run.
Layout presentError(bool withReply, const Values& values) {
    Facts facts;
    addError(facts,
             {handed(values, "lnErrorNo"), handed(values, "lcErrorMsg"),
              handed(values, "lcErrorMsg2"), handed(values, "lcProc"), handed(values, "lnLineNo")});
    if (!withReply) return facts.layout;
    facts.heading("Reply to");
    facts.add("Name", handed(values, "lcName"));
    facts.add("Phone", handed(values, "lcPhoneNumber"));
    facts.add("Fax", handed(values, "lcFaxNumber"));
    facts.add("Email Address", handed(values, "lcEmail"));
    addComments(facts, handed(values, "lcInfo"));
    return facts.layout;
}

// A row with CAPTION and VALUE for each fact that the window shows.
Layout systemInformation(const Values& values) {
    Layout layout;
    layout.title = values.text("lcRptTitle");
    layout.headings = {values.text("lcRptSpecs"), values.text("lcRptMemo")};
    layout.columns = {{"CAPTION"}, {.name = "VALUE", .grows = true}};
    return layout;
}

// Over the one row that was chosen, with APP and INSTRUCT.
Layout importInstructions(const Values&) {
    Layout layout;
    layout.title = "IMPORT INSTRUCTIONS";
    layout.columns = {{.name = "INSTRUCT", .grows = true}};
    layout.groups = {{.by = "APP", .head = {across(layout, Style::Heading, field("APP"))}}};
    return layout;
}

}  // namespace

Names recordLayouts() {
    return {
        {"error_report2", loggedError},
        {"error_report_developer", std::bind_front(presentError, false)},
        {"Error_Report", std::bind_front(presentError, true)},
        {"SYSTEM_INFORMATION", systemInformation},
        {"INSTRUCT", importInstructions},
        {"file_client_info", clientInformation},
        {"file_client_info_landscape",
         [](const Values& values) {
             Layout layout = clientInformation(values);
             layout.landscape = true;
             return layout;
         }},
    };
}

}  // namespace layouts
