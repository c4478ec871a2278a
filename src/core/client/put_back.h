// Puts an earlier state of a client file in the place of the present one, however damaged that is.
#pragma once

#include "core/client/client_files.h"

namespace core {

// `bring` writes the earlier files, which come from the file `source`; it answers false when it was stopped,
// and so does this. Only a whole client file is put in place. Throws TableError.
bool putBack(const QString& stem, const QString& source, NewClientFile::Others others,
             const AskedClientFile& replaced, const std::function<bool(NewClientFile&)>& bring);

}  // namespace core
