// Makes the icon of the Windows program file, which holds the same picture in several sizes:
//
//     make_icon ICON.ico PICTURE.png...
#include <QDataStream>
#include <QFile>
#include <QSaveFile>
#include <QtEndian>
#include <cstdio>

namespace {

constexpr int HeadLength = 6, EntryLength = 16;
constexpr int WidthAt = 16, HeightAt = 20;  // in a PNG file

bool writeIcon(const QString& path, const QByteArrayList& pictures) {
    QSaveFile file(path);
    if (!file.open(QFile::WriteOnly)) return false;
    QDataStream icon(&file);
    icon.setByteOrder(QDataStream::LittleEndian);
    icon << quint16(0) << quint16(1) << quint16(pictures.size());
    auto offset = quint32(HeadLength + EntryLength * pictures.size());
    for (const QByteArray& picture : pictures) {
        if (picture.size() < HeightAt + 4) return false;
        const auto side = [&](int at) {
            return quint8(qFromBigEndian<quint32>(picture.data() + at));
        };
        // No palette, one plane, 32 bits to the pixel.
        icon << side(WidthAt) << side(HeightAt) << quint16(0) << quint16(1) << quint16(32)
             << quint32(picture.size()) << offset;
        offset += quint32(picture.size());
    }
    file.write(pictures.join());
    return file.commit();
}

}  // namespace

int main(int argc, char** argv) {
    QByteArrayList pictures;
    for (int i = 2; i < argc; ++i) {
        QFile picture(QFile::decodeName(argv[i]));
        pictures += picture.open(QFile::ReadOnly) ? picture.readAll() : QByteArray();
    }
    if (argc > 2 && writeIcon(QFile::decodeName(argv[1]), pictures)) return 0;
    std::fputs("make_icon ICON.ico PICTURE.png...: the icon could not be made\n", stderr);
    return 1;
}
