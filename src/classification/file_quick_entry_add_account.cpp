#include "classification/file_quick_entry_add_account.h"

#include "tables/cursor.h"

namespace classification {

FILE_QUICK_ENTRY_ADD_ACCOUNT::FILE_QUICK_ENTRY_ADD_ACCOUNT(Type offered)
    : FILE_ADD_ACCOUNT_NUMBER("FILE_QUICK_ENTRY_ADD_ACCOUNT", "cmdAdd", "&Add") {
    tables::Cursor account(COA);
    if (offered == Type::First || !account.last()) return;
    cboACType->setEntry(account.text(COA.field("ACTYPE")));
    if (!type()) cboACType->setCurrentIndex(0);
}

}  // namespace classification
