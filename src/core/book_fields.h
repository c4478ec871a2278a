#pragma once

#include "tables/table.h"

namespace core {

// The fields of the chart of accounts that make up an account's balance in one book.
struct BookFields {
    BookFields(const tables::Table& accounts, int book) : BookFields(accounts.layout(), book) {}
    BookFields(const tables::Layout& accounts, int book)
        : BB(of("BB", accounts, book)),
          TR(of("TR", accounts, book)),
          JE(of("JE", accounts, book)),
          EB(of("EB", accounts, book)) {}

    const tables::Field &BB, &TR, &JE, &EB;  // valid while the table is open

    // What EB has to be.
    tables::Money balance(const tables::Record& account) const {
        return account.money(BB) + account.money(TR) + account.money(JE);
    }

   private:
    static const tables::Field& of(const char* name, const tables::Layout& accounts, int book) {
        return accounts.field(name + QByteArray::number(book));
    }
};

}  // namespace core
