#include "classes/controls/a_journals.h"

#include "tables/cursor.h"

namespace classes {

a_journals::a_journals(const char* name, const tables::Table& JRLS, core::EntryKind kind)
    : a_combobox(name) {
    for (tables::Cursor journal(JRLS, "JCODE"); journal.next();) {
        if (journal.integer(JRLS.field("TYPE")) != int(kind)) continue;
        const QString JCODE = journal.text(JRLS.field("JCODE"));
        add(JCODE + " - " + journal.text(JRLS.field("DESC")), JCODE);
    }
}

}  // namespace classes
