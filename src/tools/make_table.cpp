// Turns a table written as text into a real one: make_table CHART.DBF.table.txt folder/CHART.DBF
#include <QString>
#include <exception>
#include <iostream>

#include "core/client/client_tables.h"
#include "tables/text_table.h"

int main(int argc, char** argv) {
    if (argc != 3) {
        std::cerr << "make_table TEXT TABLE\n";
        return 2;
    }
    tables::KnownFields clientTables;
    for (const core::MemberTable& table : core::memberTables())
        clientTables.insert(table.alias, table.fields);
    try {
        tables::TextTable::read(QString::fromLocal8Bit(argv[1]), clientTables)
            .write(QString::fromLocal8Bit(argv[2]));
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    return 0;
}
