// The facts of one record below each other, each behind its caption.
#include "core/entity.h"
#include "core/stored_paths.h"
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

class Facts {
   public:
    Facts() { layout.columns = {{"CAPTION"}, {.name = "VALUE", .grows = true}}; }

    void heading(const QString& caption) {
        layout.lines.push_back(across(layout, Style::Heading, text(caption)));
    }
    void add(const QString& caption, Content value, When when = {}) {
        layout.lines.push_back({Style::Plain,
                                {{"CAPTION", text(caption)}, {"VALUE", std::move(value)}},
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
    facts.heading("Groups");
    for (int n = 1; n <= 10; ++n)
        facts.add(QString("Group %1").arg(n), "G" + QByteArray::number(n) + "PROMPT");
    facts.heading("Prior Years");
    for (int n = 1; n <= 10; ++n)
        facts.add(QString("Prior Year %1").arg(n), "PY" + QByteArray::number(n) + "PROMPT");
    return facts.layout;
}

}  // namespace

Names recordLayouts() {
    return {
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
