#include "classes/pictures.h"

#include <QFile>
#include <QHash>
#include <QIconEngine>
#include <QPainter>
#include <algorithm>

namespace classes {

namespace {

constexpr int Sizes[] = {16, 22, 32, 44, 48, 64};  // among which a button chooses
// Those that the build draws, so that they are sharp at 125 and 150 per cent, too.
constexpr int Drawn[] = {16, 20, 22, 24, 28, 32, 33, 44, 48, 64};

QString fileOf(const QString& name, int size) {
    return QString(":/pictures/%1-%2.png").arg(name).arg(size);
}

// Reads a size when it is first shown. QIcon::addFile would read all of them at once, which takes a good part
// of the time that the program or a screen needs to open.
class Drawings : public QIconEngine {
   public:
    explicit Drawings(const QString& name) : name_(name) {}
    QIconEngine* clone() const override { return new Drawings(name_); }

    QList<QSize> availableSizes(QIcon::Mode, QIcon::State) override {
        QList<QSize> sizes;
        for (int size : Drawn)
            sizes += QSize(size, size);
        return sizes;
    }
    QSize actualSize(const QSize& room, QIcon::Mode, QIcon::State) override {
        const int size = std::min({room.width(), room.height(), std::ranges::max(Drawn)});
        return {size, size};
    }
    QPixmap pixmap(const QSize& room, QIcon::Mode mode, QIcon::State state) override {
        const int size = *std::ranges::lower_bound(Drawn, actualSize(room, mode, state).width());
        QIcon& drawing = read_[size];
        if (drawing.isNull()) drawing.addPixmap(QPixmap(fileOf(name_, size), "PNG"));
        return drawing.pixmap(room, 1, mode, state);
    }
    void paint(QPainter* painter, const QRect& place, QIcon::Mode mode,
               QIcon::State state) override {
        painter->drawPixmap(
            place, pixmap(place.size() * painter->device()->devicePixelRatio(), mode, state));
    }

   private:
    const QString name_;
    QHash<int, QIcon> read_;
};

}  // namespace

QIcon picture(const QString& name) {
    Q_ASSERT_X(QFile::exists(fileOf(name, Sizes[0])), "picture", qPrintable(name));
    static QHash<QString, QIcon> known;
    QIcon& icon = known[name];
    if (icon.isNull()) icon = QIcon(new Drawings(name));
    return icon;
}

int pictureSize(int room) {
    int best = Sizes[0];
    for (int size : Sizes)
        if (size <= room) best = size;
    return best;
}

}  // namespace classes
