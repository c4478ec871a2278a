// What was last chosen for a client's financial statements. It is kept in the FS_ fields of his profile.
#pragma once

#include "tables/record.h"

namespace statements {

class RememberedChoices {
   public:
    explicit RememberedChoices(const QString& stem);

    // As the profile was at first. What is empty, or not between 1 and `most`, gives the usual.
    int number(const char* field, int most, int usual = 1) const;
    QString text(const char* field, const QString& usual) const;
    bool flag(const char* field) const { return profile_.flag(profile_.layout().field(field)); }

    // The set of group codes. FS_GRPCODE has one digit, and its 0 is the tenth set; where nothing was chosen yet
    // it is blank.
    int groupSet() const;
    void rememberGroupSet(int set) const;

    // At once. What the field has no room for, or what cannot be written now, is not remembered, and nobody
    // is troubled with it.
    void remember(const char* field, const tables::Value& value) const;

   private:
    const QString stem_;
    const tables::Record profile_;
};

}  // namespace statements
