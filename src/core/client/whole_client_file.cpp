// Is this a client file, with all that belongs to one?
#include <algorithm>

#include "core/client/client_files.h"
#include "core/files.h"

namespace core {

namespace {

// Fields that a table has had in every release, and one that only a table very like it has.
struct Likeness {
    Member member;
    QByteArrayList has;
    QByteArray lacks = {};
};
const Likeness Likenesses[] = {
    {Member::COPRO, {"COMPANY", "YR_END"}}, {Member::COA, {"ACNO", "ACNA"}},
    {Member::LUPS, {"FTYPE", "CODE"}},      {Member::CTH, {"HTNO", "JCODE"}, "STATUS"},
    {Member::CTD, {"HTNO", "ACNO", "AMT"}}, {Member::JTH, {"HTNO", "JCODE"}, "PAYEE"},
    {Member::JTD, {"HTNO", "ACNO", "AMT"}}, {Member::JRLS, {"JCODE", "TYPE"}}};

// Empty when nothing is.
QString whatIsWrong(const QString& stem, const Likeness& likeness) {
    if (!exists(memberPath(stem, likeness.member))) return "it is missing";
    const tables::Table table =
        openMember(stem, likeness.member, {.readOnly = true, .ask = false, .withIndex = false});
    const auto has = [&](const QByteArray& field) { return table.findField(field) != nullptr; };
    const int length = table.layout().recordLength();
    // The two tables of lines differ by the description alone, which older cash lines lack.
    const bool isCashLines = likeness.member == Member::JTD && has("DESC") &&
                             length == memberTable(Member::CTD).recordLength;
    if (!std::ranges::all_of(likeness.has, has) || has(likeness.lacks) || isCashLines)
        return "it is another table than its name says";
    if (likeness.member != Member::COPRO) return {};
    if (length > memberTable(Member::COPRO).recordLength) return "it is of a newer release";
    return table.liveCount() == 0 ? "it has no record" : "";
}

}  // namespace

void requireWholeClientFile(const QString& stem, const QString& source) {
    try {
        requireWholeTables(stem);
        for (const Likeness& likeness : Likenesses)
            if (const QString wrong = whatIsWrong(stem, likeness); !wrong.isEmpty())
                throw tables::TableError(tables::Trouble::Damaged,
                                         memberPath(stem, likeness.member), wrong);
    } catch (const tables::TableError& error) {
        if (!isDamage(error.trouble)) throw;
        // Where it stands for the moment means nothing to anybody.
        throw tables::TableError(error.trouble, source,
                                 "not a whole client file, table " +
                                     error.file.sliced(stemOf(error.file).size()) + ": " +
                                     error.detail);
    }
}

}  // namespace core
