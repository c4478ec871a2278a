#include "reports/documents/document_links.h"

#include <QFileInfo>
#include <set>

#include "core/asking.h"
#include "core/stored_paths.h"
#include "reports/documents/path_rules.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace reports {

using tables::Record;
using tables::Table;

namespace {

QString documentOf(const Record& account) {
    return core::pathFromStored(account.text(account.layout().field("DOCPATH1"))).trimmed();
}

}  // namespace

bool isMissingDocument(const QString& path) {
    return !QFileInfo(tables::actualPath(path)).isFile();
}

DocumentLinks documentLinks(const Table& COA) {
    DocumentLinks links;
    for (tables::Cursor account(COA); account.next();)
        if (const QString path = documentOf(account.record()); !path.isEmpty())
            links.push_back({account.number(), account.text(COA.field("ACNO")), path});
    std::ranges::stable_sort(links, {}, &DocumentLink::DOCPATH1);
    return links;
}

DocumentLinks missingDocuments(const Table& COA) {
    DocumentLinks links = documentLinks(COA);
    std::erase_if(links,
                  [](const DocumentLink& link) { return !isMissingDocument(link.DOCPATH1); });
    std::ranges::stable_sort(links, {}, [](const DocumentLink& link) {
        return std::tuple(folderOfDocument(link.DOCPATH1), nameOfDocument(link.DOCPATH1),
                          link.ACNO);
    });
    return links;
}

QStringList documentFolders(const Table& COA) {
    std::set<QString> folders;
    for (const DocumentLink& link : documentLinks(COA))
        folders.insert(folderOfDocument(link.DOCPATH1));
    return {folders.begin(), folders.end()};
}

Relinked relink(const Table& COA, const DocumentLinks& links) {
    const tables::Field& DOCPATH1 = COA.field("DOCPATH1");
    Relinked relinked;
    const tables::Written written = tables::Unit::run(COA, [&](tables::Unit& unit) {
        relinked = {};
        for (const DocumentLink& link : links) {
            const Record before = unit.record(COA, link.account);
            if (before.isDeleted() || documentOf(before) != link.DOCPATH1) continue;
            const QString stored = core::storedPath(link.NEWPATH);
            if (stored.size() > DOCPATH1.width) {
                relinked.tooLong += link.ACNO;
                continue;
            }
            Record after = before;
            after.set(DOCPATH1, stored);
            unit.change(COA, before, after);
            ++relinked.count;
        }
    });
    if (written != tables::Written::Done) relinked.count = 0;
    return relinked;
}

void tellTooLong(const Relinked& relinked) {
    constexpr int MostNamed = 100;
    if (relinked.tooLong.isEmpty()) return;
    const qsizetype more = relinked.tooLong.size() - MostNamed;
    core::asking().tell("FILENAME AND PATH TOO LONG",
                        "The path and filename cannot exceed 120 characters!\n"
                        "These accounts were not changed:\n\n" +
                            relinked.tooLong.mid(0, MostNamed).join(", ") +
                            (more > 0 ? QString("\nPlus %1 more").arg(more) : QString()),
                        core::Icon::Stop);
}

}  // namespace reports
