#include "core/client/follow_profile.h"

#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/client/selected_client.h"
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

void require(const Basis& before, const Basis& now, const GoesBy& what, const QString& stem) {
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

void tellOutdated(const tables::TableError& error, const QString& toCheck) {
    asking().tell("CHANGED BY ANOTHER USER!",
                  error.detail + "\n\nTherefore, nothing has been saved yet!  Check " + toCheck +
                      ", and do it again.",
                  Icon::Stop);
}

// False: they are as they were.
bool followNumbers() {
    SelectedClient& client = selectedClient();
    const tables::Record now = profileOf(client.gcFileSelected);
    const Basis before = basisOf(client.profile), basis = basisOf(now);
    if (basis.ACLEN == before.ACLEN && basis.ACPIC == before.ACPIC) return false;
    for (const char* name : {"ACLEN", "ACPIC"})
        client.profile.copy(client.profile.layout().field(name), now, now.layout().field(name));
    client.gnACLEN = basis.ACLEN;
    client.gcACPIC = basis.ACPIC;
    return true;
}

}  // namespace

bool followProfile() {
    const SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return false;
    try {
        const tables::NoQuestions meanwhile;
        const tables::Record profile = profileOf(client.gcFileSelected);
        const bool isTakenOver = basisOf(profile).YR_END == client.gdYr_End;  // see followYearEnd()
        if (profile.bytes() == client.profile.bytes() && isTakenOver) return false;
        COPRO2MEM(profile);
        return true;
    } catch (const tables::TableError&) {
        return false;  // the command that needs the file says what is wrong with it
    }
}

void followProfileWith(const std::function<void()>& followed) {
    SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return followed();
    const SelectedClient before = client;
    try {
        loadProfile();
        followed();
    } catch (...) {
        client = before;
        throw;
    }
    try {
        asking().updateStatusPanel();
    } catch (const tables::TableError&) {  // the next command shows it
    }
}

bool followYearEnd() {
    SelectedClient& client = selectedClient();
    if (!client.glFileSelected) return false;
    try {
        const tables::Record profile = profileOf(client.gcFileSelected);
        const auto field = [&](const QByteArray& name) -> const tables::Field& {
            return profile.layout().field(name);
        };
        const bool isTakenOver = !client.profile.bytes().empty();
        const auto followNumber = [&](const char* name, int& taken) {
            const std::int64_t now = profile.integer(field(name));
            if (!isTakenOver || now == client.profile.integer(field(name))) return;
            taken = int(now);
            client.profile.copy(client.profile.layout().field(name), profile, field(name));
        };
        followNumber("DEPTSTART", client.gnDeptStart);
        followNumber("DEPTLEN", client.gnDeptLen);
        const QDate yearEnd = profile.date(field("YR_END"));
        if (yearEnd == client.gdYr_End) return false;
        client.gdYr_End = yearEnd;
        for (int year = 1; year <= client.gcPYPrompt.count; ++year)
            client.gcPYPrompt[year] =
                profile.text(field("PY" + QByteArray::number(year) + "PROMPT"));
        return true;
    } catch (const tables::TableError&) {
        return false;  // as above
    }
}

void requireProfile(const QString& stem, const GoesBy& what) {
    if (isFollowed(stem)) requireProfile(stem, what, profileOf(stem));
}

void requireProfile(const QString& stem, const GoesBy& what, const tables::Record& now) {
    if (isFollowed(stem)) require(basisOf(selectedClient().profile), basisOf(now), what, stem);
}

bool saveFollowing(const std::function<bool()>& save, const QString& toCheck,
                   const std::function<void()>& followed) {
    try {
        return save();
    } catch (const tables::TableError& error) {
        if (error.trouble != tables::Trouble::Outdated) throw;
        followProfileWith(followed);
        tellOutdated(error, toCheck);
        return false;
    }
}

void saveFollowingNumbers(const std::function<void()>& save,
                          const std::function<void()>& followed) {
    try {
        save();
    } catch (const tables::TableError& error) {
        if (error.trouble != tables::Trouble::Outdated || !followNumbers()) throw;
        followed();
        tellOutdated(error, "the account number");
    }
}

void requireSame(const QString& stem, const GoesBy& what, const Basis& madeOf,
                 const tables::Record& now) {
    require(madeOf, basisOf(now), what, stem);
}

void requireYear(const QString& stem) {
    if (!isFollowed(stem)) return;
    Basis shown = basisOf(selectedClient().profile);
    shown.YR_END = selectedClient().gdYr_End;
    require(shown, basisOf(profileOf(stem)), {.year = true}, stem);
}

}  // namespace core
