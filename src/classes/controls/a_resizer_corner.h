// A hatched corner, to mark where a window is dragged to another size. It does nothing itself.
// No screen calls this one; it belongs to the system and stays.
#pragma once

#include <QPainter>

#include "classes/controls/a_container.h"

namespace classes {

class a_resizer_corner : public a_container {
   public:
    using a_container::a_container;

   protected:
    QSize sizeHint() const override { return {16, 16}; }
    void paintEvent(QPaintEvent*) override {
        QPainter(this).fillRect(rect(), QBrush(palette().color(QPalette::Dark), Qt::BDiagPattern));
    }
};

}  // namespace classes
