#include "exchange/import/account_writer.h"

#include <QSet>

#include "core/account_rows.h"
#include "core/book_fields.h"
#include "exchange/chart/paced_notice.h"

namespace exchange {

using tables::Money;
using tables::Record;

namespace {

constexpr int PriorYears = 10;

// What N(17,2) holds: the minus sign takes the place of a digit.
bool hasRoom(Money amount) {
    return amount.cents() < 10'000'000'000'000'000 && amount.cents() > -1'000'000'000'000'000;
}

[[noreturn]] void refuseRow(const ImportRow& row, const QString& title, const QString& why) {
    stopImport(title, QString("Row %1 of the import file ( account %2 ) can NOT be imported.  "
                              "%3\n\nNothing has been imported.")
                          .arg(QString::number(row.place + 1), row.ACNO.left(20).trimmed(), why));
}

[[noreturn]] void refuseAmount(const ImportRow& row) {
    refuseRow(row, "AMOUNT TOO LARGE!", "Its balance is larger than an account can hold.");
}

void describe(const WorkingChart& chart, Record& account, const ImportRow& row) {
    if (row.type.ACTNO != 0 || !row.type.ACTYPE.isEmpty()) core::setType(account, row.type);
    for (const ImportRow::Code& code : row.codes)
        chart.setText(account, chart.field(code.field), code.text);
}

class AccountWriter {
   public:
    AccountWriter(const WritingRules& rules, const ImportChoices& choices, ImportTarget& target);
    void write(ImportRow row);

    Imported imported;

   private:
    struct Book {
        int number;
        bool llOverWriteBB;
        core::BookFields fields;
        const tables::Field& WPREF;
        core::Numbered<const tables::Field*, PriorYears> PY = {};
    };

    bool mayWrite(const Book& book, const Record& account, Money balance) const;
    bool writeBook(const Book& book, Record& account, const ImportRow& row, bool isNew) const;
    void writeEarlierYears(const Book& book, Record& account, const ImportRow& row) const;
    bool counts(const ImportRow& row, bool isNew, bool isWritten) const;

    const WritingRules& rules_;
    const ImportChoices& choices_;
    WorkingChart& chart_;
    const tables::Field &ACNO, &ACNA;
    std::vector<Book> books_;
    QSet<const Record*> haveBalance_;  // from this file
};

AccountWriter::AccountWriter(const WritingRules& rules, const ImportChoices& choices,
                             ImportTarget& target)
    : rules_(rules),
      choices_(choices),
      chart_(target.chart()),
      ACNO(chart_.field("ACNO")),
      ACNA(chart_.field("ACNA")) {
    for (int n = 1; n <= core::selectedClient().gnNO_BOOKS; ++n) {
        if (!choices.llBook[n] && !rules.replacesAll) continue;
        Book book{n, target.llOverWriteBB[n], core::BookFields(chart_.layout(), n),
                  chart_.field("WPREF" + QByteArray::number(n))};
        for (int year = 1; year <= PriorYears; ++year)
            book.PY[year] = &chart_.field(core::balanceField(n, year));
        books_.push_back(book);
    }
}

void AccountWriter::write(ImportRow row) {
    const QString whole = core::accountKey(row.ACNO);
    row.ACNO = core::accountKey(chart_.storable(ACNO, whole).left(rules_.numberLength));
    if (row.ACNO.isEmpty()) return;
    if (!hasRoom(row.BB)) refuseAmount(row);

    Record* account = chart_.find(row.ACNO);
    const bool isNew = !account;
    if (choices_.llNoBalanceNew && !row.hasBalance() && (isNew || !rules_.writesZeroIntoExisting))
        return;
    if (isNew) account = &addImported(chart_, row, imported);
    if (!isNew && rules_.renames) chart_.setText(*account, ACNA, row.ACNA);
    if (!isNew && rules_.replacesAll) describe(chart_, *account, row);

    bool isWritten = false;
    try {
        for (const Book& book : books_)
            isWritten |= writeBook(book, *account, row, isNew);
    } catch (const tables::TableError& error) {
        if (error.trouble != tables::Trouble::DoesNotFit) throw;
        refuseAmount(row);
    }
    if (whole.size() > rules_.numberLength) imported.cut += whole.left(80) + " -> " + row.ACNO;
    if (haveBalance_.contains(account) && (isWritten || row.hasBalance()))
        imported.repeated += account->text(ACNO) + " - " + row.ACNA.simplified().left(80);
    if (isWritten && row.hasBalance()) haveBalance_ += account;
    ++imported.taken;
    imported.balances += counts(row, isNew, isWritten);
}

bool AccountWriter::mayWrite(const Book& book, const Record& account, Money balance) const {
    if (choices_.llPriorYr()) return true;
    if (!account.money(book.fields.BB).isZero()) return book.llOverWriteBB;
    return !rules_.hasPriorYearTable || !balance.isZero();
}

// The chosen year's balance goes before the table's for a new account, and behind it for the others.
bool AccountWriter::writeBook(const Book& book, Record& account, const ImportRow& row,
                              bool isNew) const {
    const Money balance = row.balance(book.number);
    const bool isAllowed = mayWrite(book, account, balance);
    const bool isTableFirst = rules_.hasPriorYearTable && isNew;
    if (isTableFirst) writeEarlierYears(book, account, row);
    if (const auto& WPREF = row.WPREF[book.number]; WPREF && (isAllowed || rules_.replacesAll))
        chart_.setText(account, book.WPREF, *WPREF);
    if (!isAllowed) return false;

    if (choices_.llPriorYr()) {
        account.set(*book.PY[choices_.lnYear - 1], balance);
    } else {
        account.set(book.fields.BB, balance);
        account.set(book.fields.EB, book.fields.balance(account));
    }
    if (!isTableFirst) writeEarlierYears(book, account, row);
    return true;
}

void AccountWriter::writeEarlierYears(const Book& book, Record& account,
                                      const ImportRow& row) const {
    int year = rules_.hasPriorYearTable ? 1 : choices_.lnYear;
    for (const Money balance : row.earlier[book.number])
        if (year <= PriorYears) account.set(*book.PY[year++], balance);
}

bool AccountWriter::counts(const ImportRow& row, bool isNew, bool isWritten) const {
    switch (rules_.counted) {
        case WritingRules::Counted::WithBalance:
            return isWritten && (row.hasBalance() || !choices_.llNoBalanceNew);
        case WritingRules::Counted::NewOrWritten:
            return isNew || isWritten;
        default:
            return isWritten;
    }
}

}  // namespace

Record& addImported(WorkingChart& chart, const ImportRow& row, Imported& imported) {
    if (!chart.hasKeyLeft())
        refuseRow(row, "TOO MANY ACCOUNTS!",
                  QString("A file has keys for no more than %1 accounts.").arg(core::LastKey));
    const tables::Field& ACNA = chart.field("ACNA");
    const QString name = chart.storable(ACNA, row.ACNA);
    Record& account = chart.add(row.ACNO);
    account.set(ACNA, name);
    describe(chart, account, row);
    imported.NEW_ACCOUNTS.add(account.text(chart.field("ACNO")), name, row.type.ACTYPE, row.BB);
    if (account.integer(chart.field("ACTNO")) == 0) imported.withoutType += row.ACNO + " - " + name;
    return account;
}

Imported writeAccounts(const Conversion& conversion, const ImportChoices& choices,
                       ImportTarget& target) {
    AccountWriter writer(conversion.rules, choices, target);
    PacedNotice notice;
    for (const ImportRow& row : conversion.rows) {
        notice.say([&] {
            return " IMPORTING ACCOUNT - " + row.ACNO.left(20) + " - " + row.ACNA.left(40);
        });
        writer.write(row);
    }
    return std::move(writer.imported);
}

}  // namespace exchange
