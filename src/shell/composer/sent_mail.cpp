#include "shell/composer/sent_mail.h"

#include <QDir>

#include "core/clock.h"
#include "core/files.h"
#include "core/fitted_text.h"
#include "core/stored_paths.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace shell {

tables::Table openSentMail(const QString& folder) {
    const QString path =
        (QFileInfo(folder).isDir() ? QDir(folder) : QDir::current()).filePath("EMAILS_SENT.DBF");
    if (!core::exists(path))
        tables::createTable(path,
                            *tables::Layout::parse("SENT T, E_TO C(60), E_FROM C(60), E_REA C(60), "
                                                   "E_ATTACH C(100), E_SUBJ C(60), E_MSG M"),
                            {{"E_TO", "E_TO"}, {"SENT", "SENT"}, {"E_SUBJ", "E_SUBJ"}});
    return tables::Table(path);
}

void archiveSentMail(const tables::Table& EMAILS_SENT, const ComposedMail& mail) {
    tables::Record row = EMAILS_SENT.newRecord();
    row.set(EMAILS_SENT.field("SENT"), core::now());
    core::setFitted(row, "E_TO", mail.E_TO);
    core::setFitted(row, "E_FROM", mail.E_FROM);
    core::setFitted(row, "E_REA", mail.E_REA);
    core::setFitted(row, "E_ATTACH", core::storedPath(mail.E_ATTACH));
    core::setFitted(row, "E_SUBJ", mail.E_SUBJ);
    core::setFitted(row, "E_MSG", mail.E_MSG);
    tables::append(EMAILS_SENT, row);
}

ComposedMail sentMailIn(const tables::Record& row) {
    const auto text = [&](const char* name) { return row.text(row.layout().field(name)); };
    return {text("E_TO"),   text("E_FROM"), text("E_REA"), core::pathFromStored(text("E_ATTACH")),
            text("E_SUBJ"), text("E_MSG")};
}

}  // namespace shell
