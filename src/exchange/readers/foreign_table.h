// A DBF table of another program, or of another client file. It is only read, so it needs neither its
// index nor its memo file nor a folder that can be written. All of this throws Unreadable.
#pragma once

#include <functional>

#include "tables/table.h"

namespace exchange {

class ForeignTable {
   public:
    explicit ForeignTable(const QString& path);

    const tables::Field& field(QByteArrayView name) const;
    const tables::Field* findText(QByteArrayView name) const;  // null: none of type character

    // Deleted records aside, in the order of entry.
    void each(const std::function<void(const tables::Record&)>& work) const;

   private:
    tables::Table table_;
};

// Also from a field that holds it as a text.
tables::Money amountOf(const tables::Record& record, const tables::Field& field);

}  // namespace exchange
