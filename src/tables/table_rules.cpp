#include "tables/table_rules.h"

namespace tables {

namespace {
const TableRules plainRules;
const TableRules* rules = &plainRules;
}  // namespace

std::optional<TableSet> TableRules::setOf(const QString&) const { return {}; }
std::optional<TableSet> TableRules::setOfCompanion(const QString&) const { return {}; }
std::optional<TableRules::Index> TableRules::indexOf(const QString&) const { return {}; }
QList<QByteArray> TableRules::keyOf(const QString&) const { return {}; }
QList<QByteArray> TableRules::codesOf(const QString&) const { return {}; }
void TableRules::admit(const std::vector<Planned>&) const {}
void TableRules::settle(Repair&, const std::vector<Overwritten>&) const {}

void setTableRules(const TableRules* given) { rules = given ? given : &plainRules; }
const TableRules& tableRules() { return *rules; }

}  // namespace tables
