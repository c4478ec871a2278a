// Small layouts in the shapes that reports have, with rows for them.
#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "report_writer/report_file.h"

namespace samples {

using report_writer::Layout;
using tables::RowList;

// ACNO, ACNA, ACCOUNT_TYPE, BB, JE, ATB, WPREF: the first half are BS accounts; all columns add up to 0.
RowList accounts(int count);
// The longest texts and largest amounts that the fields hold.
RowList widestAccounts(int count);
Layout trialBalance();
// Debit and credit columns in pairs under shared headings.
Layout worksheet();

// ACNO, ACNA, DATE, MEMO, AMT, OPENING, NOTES
RowList postings(int accounts, int linesOfEach);
Layout ledger();

// PART, SECTION, CAPTION, AMT
RowList statementRows();
Layout statement();

// One row with a NAME, the date SINCE, a FEE and these NOTES.
RowList profile(const QString& notes);
Layout record();

// What another program says; the test fails when it complains.
QString outputOf(const QString& program, const QStringList& arguments);

// Tests that write files. With ZRV_SHOTS set to a folder they leave a copy there.
struct WithFiles : testing::Test {
    QString written(const QString& name, report_writer::FileType type,
                    const std::vector<report_writer::Pages>& parts, bool append = false) const;

    QTemporaryDir folder;
};

}  // namespace samples
