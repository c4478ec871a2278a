#include "statement_lines.h"

#include <QRegularExpression>
#include <QScopeGuard>
#include <QSet>

#include "nobody.h"
#include "statements/financial/remembered_choices.h"

namespace bench {

namespace {

struct EditsNothing : Nobody {
    core::Button show(const core::Message& message) override {
        return message.title == "EDIT CASH FLOW AMOUNTS?" ? core::Button::No
                                                          : Nobody::show(message);
    }
};

// Of the amounts that `pattern` finds, without their signs.
QSet<QString> sizesIn(const QByteArray& text, const QString& pattern) {
    const QRegularExpression amount(pattern, QRegularExpression::MultilineOption);
    QSet<QString> sizes;
    for (const QRegularExpressionMatch& match : amount.globalMatch(QString::fromUtf8(text)))
        sizes += match.captured(1).remove(',');
    sizes.remove("0.00");
    return sizes;
}

QSet<QString> sizesOfLedger(const BesideLedger& books) {
    return sizesIn(books.theirs(), R"(^ *\$-?(\S+)  \d+$)");
}

Work allStatements(const BesideLedger& books) {
    statements::RememberedChoices(books.stem).remember("FS_GRPSMRY", true);  // not grouped
    return [ofBookOne = books.report("RPT_FINANCIAL_STATEMENTS", "{Alt+B}{Up}")] {
        EditsNothing person;
        const auto asBefore =
            qScopeGuard([before = core::setAsking(&person)] { core::setAsking(before); });
        return ofBookOne();
    };
}

}  // namespace

std::vector<Line> statementLines(const BesideLedger& books) {
    return {
        {"all financial statements (ledger balance)", 0.25, allStatements(books),
         books.ledger({"balance"}),
         [=] {
             const QSet<QString> theirs = sizesOfLedger(books);
             return theirs.size() > 10'000 && books.ours().contains("Cash at End of Year") &&
                    sizesIn(books.ours(), R"(([0-9,]+\.\d\d))").contains(theirs);
         }},
        {"comparison of ten years (ledger balance)", 1,
         books.report("RPT_ACCOUNTS_COMPARISON", "{Alt+Y}10\t"), books.ledger({"balance"}), [=] {
             const QSet<QString> ours =
                 sizesIn(books.ours(), R"(^ *\d{4,6} +\D.* 2024 +\(?([0-9,]+\.\d\d))");
             return ours.size() > 5'000 && books.ours().count(" 2015 ") > 10'000 &&
                    sizesOfLedger(books).contains(ours);
         }}};
}

}  // namespace bench
