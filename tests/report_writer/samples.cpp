#include "samples.h"

#include "support/files.h"
#include "support/other_programs.h"

namespace samples {

using namespace report_writer;
using report_writer::Content;
using tables::Money;
using tables::Value;

namespace {

const QByteArray AccountColumns =
    "ACNO C(20), ACNA C(40), ACCOUNT_TYPE C(2), BB N(17,2), JE N(17,2), ATB N(17,2), WPREF C(10)";

Layout headed(const QString& title) {
    Layout layout;
    layout.title = title;
    layout.headings = {"Harbor Light Marine Supply, Inc. - Dec. 31, 2012", "Book:  FS - Financial",
                       ""};
    return layout;
}

Content sectionName(const QString& before = {}) {
    return [before](const Scope& scope) {
        return before +
               (scope.row().text("ACCOUNT_TYPE") == "BS" ? "Balance Sheet" : "Income Statement");
    };
}

Line totals(Style style, Content caption) {
    return {style,
            {{"ACNO", std::move(caption), 2},
             {"BB", sum("BB")},
             {"JE", sum("JE")},
             {"ATB", sum("ATB")}}};
}

RowList::Condition onSide(const QByteArray& column, int sign) {
    return [=](const Row& row) { return row.money(column).cents() * sign > 0; };
}

Content side(const QByteArray& column, int sign) {
    return [=](const Scope& scope) {
        const Row& row = scope.row();
        return onSide(column, sign)(row) ? tables::valueOf(row.money(column).absolute()) : Value();
    };
}

}  // namespace

RowList accounts(int count) {
    const QStringList names = {"Cash in Bank - Operating",
                               "Accounts Receivable",
                               "Inventory",
                               "Accumulated Depreciation - Vehicles",
                               "Notes Payable",
                               "Sales",
                               "Officers' Compensation"};
    RowList rows(AccountColumns);
    Money allBegan, allChanged;
    for (int n = 0; n < count; ++n) {
        const bool isLast = n == count - 1;
        const Money began =
            isLast ? -allBegan : Money::fromCents((n * 7919LL + 40) * 3571 % 19000001 - 9000000);
        const Money changed =
            isLast ? -allChanged : Money::fromCents(n % 4 ? 0 : n * 1237 % 90000 - 45000);
        allBegan += began;
        allChanged += changed;
        rows.add(QString("A%1").arg(1000 + n), names[n % names.size()],
                 QString(n < count / 2 ? "BS" : "IS"), began, changed, began + changed,
                 n % 5 ? QString() : QString("W-%1").arg(n % 90));
    }
    return rows;
}

RowList widestAccounts(int count) {
    RowList rows(AccountColumns);
    const Money most = Money::fromCents(-99'999'999'999'999);
    for (int n = 0; n < count; ++n)
        rows.add(QString(20, 'W'), n % 2 ? QString(40, 'M') : QString("MMMMMMM ").repeated(5),
                 QString("BS"), most, -most, most, QString(10, 'W'));
    return rows;
}

Layout trialBalance() {
    Layout layout = headed("TRIAL BALANCE");
    layout.columns = {{"ACNO", "Account"},
                      {.name = "ACNA", .heading = "Name", .grows = true},
                      {"BB", "Beginning\nBalance", Kind::Amount},
                      {"JE", "Adjustments", Kind::Amount},
                      {"ATB", "Adjusted\nBalance", Kind::RoundAmount},
                      {"WPREF", "Ref."}};
    layout.groups = {{.by = "ACCOUNT_TYPE",
                      .head = {{Style::Heading, {{"ACNO", sectionName(), 2}}}},
                      .foot = {totals(Style::Total, sectionName("Total "))}}};
    layout.foot = {totals(Style::GrandTotal, text("Total of all accounts"))};
    return layout;
}

Layout worksheet() {
    Layout layout = headed("WORKSHEET");
    layout.landscape = layout.shaded = true;
    layout.columns = {{"ACNO", "Account"}, {.name = "ACNA", .heading = "Name", .grows = true}};
    Line line{.cells = {{"ACNO"}, {"ACNA"}}}, total{Style::GrandTotal, {{"ACNA", text("Totals")}}};
    for (const auto& [column, over] : {std::pair<QByteArray, QString>{"BB", "Unadjusted"},
                                       {"JE", "Adjustments"},
                                       {"ATB", "Adjusted Trial Balance"}})
        for (const int sign : {1, -1}) {
            const QByteArray name = column + (sign > 0 ? "_DR" : "_CR");
            layout.columns.push_back(
                {name, sign > 0 ? "Debit" : "Credit", Kind::Amount, false, over});
            line.cells.push_back({name, side(column, sign)});
            const Content all = sum(column, onSide(column, sign));
            total.cells.push_back({name, sign > 0 ? all : difference(amount({}), all)});
        }
    layout.lines = {line};
    layout.foot = {total};
    return layout;
}

RowList postings(int accounts, int linesOfEach) {
    RowList rows(
        "ACNO C(20), ACNA C(40), DATE D, MEMO C(40), AMT N(17,2), OPENING N(17,2), NOTES C(200)");
    for (int account = 0; account < accounts; ++account)
        for (int n = 0; n < linesOfEach; ++n)
            rows.add(QString("A%1").arg(1000 + account), QString("Bank account"),
                     QDate(2012, 1, 1).addDays(n), QString("Check %1").arg(n),
                     Money::fromCents(n % 3 ? -10025 * n : 250000), Money::fromUnits(100),
                     QString(n % 7 == 3 ? "Replaces the check that was lost in the mail." : ""));
    return rows;
}

Layout ledger() {
    Layout layout = headed("LEDGER");
    layout.columns = {{"DATE", "Date", Kind::Date},
                      {.name = "MEMO", .heading = "Description", .grows = true},
                      {"AMT", "Amount", Kind::Amount},
                      {"BALANCE", "Balance", Kind::Amount}};
    const Content balance = [](const Scope& scope) {
        return tables::valueOf(scope.row().money("OPENING") + scope.running("AMT"));
    };
    layout.groups = {
        {.by = "ACNO",
         .head =
             {{Style::Subheading,
               {{"DATE", field("ACNO")}, {"MEMO", field("ACNA")}, {"BALANCE", field("OPENING")}}}},
         .foot = {{Style::Subtotal,
                   {{"MEMO", text("Total")}, {"AMT", sum("AMT")}, {"BALANCE", balance}}}}}};
    layout.lines = {{.cells = {{"DATE"}, {"MEMO"}, {"AMT"}, {"BALANCE", balance}}},
                    {Style::Note, {{"MEMO", field("NOTES"), 3}}}};
    layout.foot = {{Style::Blank},
                   {Style::GrandTotal, {{"MEMO", text("Total of all")}, {"AMT", sum("AMT")}}}};
    return layout;
}

RowList statementRows() {
    RowList rows("PART C(30), SECTION C(30), CAPTION C(40), AMT N(17,2)");
    const auto add = [&](const QString& part, const QString& section, const QString& caption,
                         std::int64_t cents) {
        rows.add(part, section, caption, Money::fromCents(cents));
    };
    add("Assets", "Current Assets", "Cash", 4821050);
    add("Assets", "Current Assets", "Accounts receivable", 11200049);
    add("Assets", "Equipment", "Vehicles", 6400000);
    add("Assets", "Equipment", "Accumulated depreciation", -2150050);
    add("Liabilities and Equity", "Liabilities", "Accounts payable", 3071049);
    add("Liabilities and Equity", "Equity", "Common stock", 100000);
    add("Liabilities and Equity", "Equity", "Retained earnings", 17100000);
    return rows;
}

Layout statement() {
    Layout layout;
    layout.statement = true;
    layout.title = "Harbor Light Marine Supply, Inc.";
    layout.headings = {"Balance Sheet", "December 31, 2012"};
    layout.pageFoot = "See accountant's compilation report.";
    layout.columns = {{.name = "CAPTION", .grows = true}, {"AMT", "", Kind::RoundAmount}};
    const auto total = [](Style style, const QByteArray& of, int indent) {
        const Content caption = [of](const Scope& scope) {
            return "Total " + scope.row().text(of);
        };
        return Line{style, {{"CAPTION", caption}, {"AMT", sum("AMT")}}, {}, indent};
    };
    layout.groups = {{"PART",
                      {{Style::Heading, {{"CAPTION", field("PART"), 2}}}},
                      {total(Style::GrandTotal, "PART", 0)}},
                     {"SECTION",
                      {{Style::Subheading, {{"CAPTION", field("SECTION")}}}},
                      {total(Style::Subtotal, "SECTION", 2)}}};
    layout.lines = {{.cells = {{"CAPTION"}, {"AMT"}}, .indent = 1}};
    return layout;
}

RowList profile(const QString& notes) {
    RowList rows("NAME C(40), SINCE D, FEE N(17,2), NOTES C(254)");
    rows.add(QString("Harbor Light Marine Supply, Inc."), QDate(1998, 3, 5),
             Money::fromCents(125000), notes);
    return rows;
}

Layout record() {
    Layout layout = headed("CLIENT");
    layout.columns = {{"CAPTION"}, {.name = "VALUE", .grows = true}};
    for (const auto& [caption, column] : {std::pair{"Company", "NAME"},
                                          {"Client since", "SINCE"},
                                          {"Fee", "FEE"},
                                          {"Notes", "NOTES"}})
        layout.lines.push_back({.cells = {{"CAPTION", text(caption)},
                                          {.column = "VALUE",
                                           .content = field(column),
                                           .kind = Kind::Amount,
                                           .align = Align::Left}}});
    return layout;
}

QString outputOf(const QString& program, const QStringList& arguments) {
    const other_programs::Answer answer =
        other_programs::run(other_programs::interpreter(program), arguments);
    EXPECT_TRUE(answer.isFine && answer.errors.empty())
        << qPrintable(program) << ": " << answer.errors;
    return QString::fromUtf8(answer.output);
}

QString WithFiles::written(const QString& name, FileType type, const std::vector<Pages>& parts,
                           bool append) const {
    const QString path = folder.filePath(name);
    ReportFile file(path, type, append);
    for (const Pages& part : parts)
        file.add(part);
    file.finish();
    if (const QString shots = qEnvironmentVariable("ZRV_SHOTS"); !shots.isEmpty())
        writeFile(shots + '/' + testing::UnitTest::GetInstance()->current_test_info()->name() +
                      '_' + name,
                  readFile(path));
    return path;
}

}  // namespace samples
