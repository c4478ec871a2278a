// The rows of a grid that one of its columns sorts, and in which a person looks for one.
#pragma once

#include <QAbstractTableModel>

#include "tables/record.h"
#include "tables/value.h"

namespace classes {

class SortedRows : public QAbstractTableModel {
    Q_OBJECT

   public:
    using QAbstractTableModel::QAbstractTableModel;

    virtual void sortBy(int column) = 0;  // texts without regard to their letter case
    int sortedBy() const { return sortedBy_; }
    virtual bool isDate(int column) const = 0;

    // What the rows stand for is numbered from 1, and keeps its number in every order.
    virtual tables::RecordNumber numberAt(int row) const = 0;
    virtual int rowOf(tables::RecordNumber number) const = 0;  // -1 when it is not among them
    // The first row with this key, or one that begins with this text; -1 when there is none.
    virtual int find(const tables::Value& key) const = 0;
    // What a person has typed as a row begins with it: of an account number with the separators that this has
    // there, or without.
    tables::Value asTheyBegin(const tables::Value& typed) const;
    virtual bool matches(int row, const tables::Value& key) const = 0;
    virtual int field_length() const = 0;  // of the column that sorts them

    // Takes in what others have saved. True: the rows are others now.
    virtual bool catchUp() { return false; }

   protected:
    int sortedBy_ = 0;
};

}  // namespace classes
