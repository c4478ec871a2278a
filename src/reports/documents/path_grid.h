// A list of paths. One that is too long for its column loses its middle, and stands whole in the tip.
#pragma once

#include "classes/lists/a_grid.h"
#include "classes/lists/shown_rows.h"

namespace reports {

class PathGrid : public classes::a_grid {
   public:
    // The widths of the rows' columns say how the room is divided.
    PathGrid(const char* name, tables::RowList& rows,
             std::vector<classes::ShownRows::Column> columns);

    std::function<bool(const QModelIndex& cell)> isRed;
    void refresh() { rows_->refresh(), viewport()->update(); }

   private:
    classes::ShownRows* rows_;
};

}  // namespace reports
