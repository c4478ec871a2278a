#include "classes/pictures.h"

#include <QHash>

namespace classes {

namespace {
constexpr int Sizes[] = {16, 22, 32, 44, 48, 64};  // those that the build draws
}

QIcon picture(const QString& name) {
    static QHash<QString, QIcon> known;
    QIcon& icon = known[name];
    if (icon.isNull())
        for (int size : Sizes)  // told their sizes, only those are read that are shown
            icon.addFile(QString(":/pictures/%1-%2.png").arg(name).arg(size), {size, size});
    Q_ASSERT_X(!icon.availableSizes().isEmpty(), "picture", qPrintable(name));
    return icon;
}

int pictureSize(int room) {
    int best = Sizes[0];
    for (int size : Sizes)
        if (size <= room) best = size;
    return best;
}

}  // namespace classes
