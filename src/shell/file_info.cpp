#include "shell/file_info.h"

#include <algorithm>

#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "tables/cursor.h"

namespace shell {

namespace {

void readProfile(const QString& stem, FileInfo& info) {
    const tables::Record profile = core::profileOf(stem);
    const tables::Layout& fields = profile.layout();
    info.company = profile.text(fields.field("COMPANY"));
    info.yearEnd = profile.date(fields.field("YR_END"));
    const int count = std::clamp(int(profile.integer(fields.field("NO_BOOKS"))), 1, 3);
    for (int book = 1; book <= count; ++book) {
        const QByteArray BT = "BT" + QByteArray::number(book);
        info.books.push_back({get_book_type(profile.text(fields.field(BT))),
                              profile.text(fields.field(BT + 'D')),
                              {}});
    }
}

void readAccounts(const QString& stem, FileInfo& info) {
    const tables::Table chart =
        core::openMember(stem, core::Member::COA, {.readOnly = true, .withIndex = false});
    if (!chart.isWhole())
        throw tables::TableError(tables::Trouble::Damaged, chart.path(),
                                 "it holds fewer or more records than its header counts");
    info.lastModified = chart.lastWrite().date();

    const tables::Field& ACTNO = chart.field("ACTNO");
    std::vector<const tables::Field*> EB;
    for (int book = 1; book <= int(info.books.size()); ++book)
        EB.push_back(&core::BookFields(chart, book).EB);
    for (tables::Cursor account(chart); account.next(); ++info.accounts) {
        for (std::size_t book = 0; book < EB.size(); ++book) {
            try {
                info.books[book].income.add(account.integer(ACTNO), account.money(*EB[book]));
            } catch (const tables::TableError&) {
                std::optional<QString>& unreadable = info.books[book].unreadable;
                if (!unreadable) unreadable = account.text(chart.field("ACNO"));
            }
        }
    }
}

}  // namespace

FileInfo readFileInfo(const QString& stem) {
    const tables::NoQuestions meanwhile;
    FileInfo info;
    readProfile(stem, info);
    readAccounts(stem, info);
    return info;
}

QString get_book_type(const QString& lcBT) {
    const QString code = lcBT.trimmed();
    if (code == "TX") return "TAX";
    if (code == "BK") return "BOOK";
    return code.contains('O') ? "OTHER" : lcBT;
}

}  // namespace shell
