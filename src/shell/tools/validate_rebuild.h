// A developer's tool for the tables that the table master describes: it packs them and builds their indexes
// anew, or gives them their described fields.
#pragma once

#include "classes/a_form.h"
#include "tables/row_list.h"

namespace shell {

enum class Rebuild { Indexes, Structure };

// Indexes: of those that a person marks. Structure: of all, and where one is in use the program ends.
void validate_rebuild(Rebuild what, const QString& folder);

tables::RowList FILE_DBFS();  // TNAME, its description as TITLE, the mark REBUILD, and UDF1
// Of the marked rows. False: a table was in use, which was told.
bool VAL_RB(const tables::RowList& FILE_DBFS, Rebuild what, const QString& folder);

class REBUILD_INDEXES : public classes::a_form {
    Q_OBJECT

   public:
    REBUILD_INDEXES(tables::RowList FILE_DBFS, const QString& folder);

   private:
    void rebuild();

    tables::RowList rows_;
    const QString folder_;
};

}  // namespace shell
