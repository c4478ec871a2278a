// The configuration while somebody changes it. What is set here reaches the table only when it is stored,
// and only that: what another user of a shared system folder writes into other fields meanwhile stays.
#pragma once

#include <map>
#include <optional>

#include "tables/table.h"

namespace core {

class PendingConfiguration {
   public:
    PendingConfiguration();  // throws TableError

    // As it will be stored. A field that the table lacks, or whose value is damaged, has none.
    tables::Value value(const QByteArray& field) const;
    QString text(const QByteArray& field) const;
    void set(const QByteArray& field, const tables::Value& value);
    void drop();  // all changes; the table is read again

    // Why the table can't hold this, as a person is told; empty when it can.
    QString whyRefused(const QByteArray& field, const tables::Value& value) const;
    tables::Record record() const;  // with the changes; throws DoesNotFit

    // All changes in one unit. False: nothing was written, which has been told, and they are still here.
    // The settings in force are not loaded again.
    bool store();

   private:
    void write() const;

    const tables::Table CONFIG;
    tables::Record stored_;
    std::map<QByteArray, tables::Value> changes_;
};

}  // namespace core
