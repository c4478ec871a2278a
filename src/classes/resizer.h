// Scales a window as a whole. It is laid out once, with ordinary layouts; from then on every control
// keeps its place and size in proportion to the window, and its font grows with it.
#pragma once

#include <QHash>
#include <QPointer>
#include <QWidget>
#include <vector>

namespace classes {

class Resizer {
   public:
    // Lays the window out at its natural size and takes its layouts away. Texts get some more room
    // than they need, because fonts are rounded up. Controls that are hidden keep their room. Tab leads
    // through the controls in the order of the layouts.
    explicit Resizer(QWidget& window);

    QSize designSize() const { return design_; }
    // At this percentage of the design size.
    QSize sizeAt(int percent) const;
    // The size of the same proportions that the window takes when the user drags it to `wanted`.
    QSize proportionate(QSize wanted) const;
    void layOut();  // for the window's present size

   private:
    struct Control {
        QPointer<QWidget> widget;
        QRect place;
        double fontSize;
        bool isPage;  // of a page set, which places it itself
    };
    void record(QWidget& container);
    void freeSizes();  // limits that were meant for the layouts

    QWidget& window_;
    QSize design_;
    QSize laidOutFor_;
    std::vector<Control> controls_;
};

}  // namespace classes
