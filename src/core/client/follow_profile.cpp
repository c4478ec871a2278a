#include "core/client/follow_profile.h"

#include "core/client/client_files.h"
#include "core/dates.h"
#include "tables/error.h"

namespace core {

namespace {

bool isFollowed(const QString& stem) {
    return !selectedClient().profile.bytes().empty() && isSelected(stem);
}

QString differences(const Basis& before, const Basis& now) {
    QStringList changes;
    const auto compare = [&](const char* what, const QString& from, const QString& to) {
        if (from != to) changes += QString("%1 from %2 to %3").arg(what, from, to);
    };
    compare("year-end", SayDate(before.YR_END, 9), SayDate(now.YR_END, 9));
    compare("number of books", QString::number(before.NO_BOOKS), QString::number(now.NO_BOOKS));
    for (int book = 1; book <= now.books.count; ++book)
        compare(("book " + QByteArray::number(book)).constData(), before.books[book],
                now.books[book]);
    compare("account length", QString::number(before.ACLEN), QString::number(now.ACLEN));
    compare("account format", before.ACPIC.trimmed(), now.ACPIC.trimmed());
    return changes.join(" and the ");
}

}  // namespace

bool followProfile() {
    const SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return false;
    try {
        const tables::NoQuestions meanwhile;
        const tables::Record profile = profileOf(client.gcFileSelected);
        if (profile.bytes() == client.profile.bytes()) return false;
        COPRO2MEM(profile);
        return true;
    } catch (const tables::TableError&) {
        return false;  // the command that needs the file says what is wrong with it
    }
}

void requireProfile(const QString& stem, const GoesBy& what) {
    if (isFollowed(stem)) requireProfile(stem, what, profileOf(stem));
}

void requireProfile(const QString& stem, const GoesBy& what, const tables::Record& profile) {
    if (!isFollowed(stem)) return;
    const Basis before = basisOf(selectedClient().profile), now = basisOf(profile);
    Basis relevant = before;
    if (what.year) relevant.YR_END = now.YR_END;
    if (what.year || what.known) {
        relevant.NO_BOOKS = std::min(before.NO_BOOKS, now.NO_BOOKS);
        for (int book = 1; book <= relevant.NO_BOOKS; ++book)
            relevant.books[book] = now.books[book];
    }
    if (what.books) relevant.NO_BOOKS = now.NO_BOOKS;
    if (what.numbers) relevant.ACLEN = now.ACLEN, relevant.ACPIC = now.ACPIC;
    if (relevant == before) return;
    throw tables::TableError(
        tables::Trouble::Outdated, memberPath(stem, Member::COPRO),
        "Another user has changed this client's " + differences(before, relevant) + ".");
}

}  // namespace core
