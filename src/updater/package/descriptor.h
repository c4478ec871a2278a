// The small memory file that lies beside a package, on the server and wherever the package is copied.
#pragma once

#include <QByteArrayList>
#include <QDateTime>
#include <optional>

namespace updater {

// What belongs to one version of a product.
struct UpdateNames {
    QString lcProgPrefix;  // in small letters: "zrv"
    QString lcVerNo;       // "06"

    QString package() const { return "upd_" + lcProgPrefix + lcVerNo + ".exe"; }
    QString descriptor() const { return "upd_" + lcProgPrefix + lcVerNo + ".mem"; }
    QString folderOnServer() const { return "www/" + lcProgPrefix + "_updates/"; }
};
bool isVersion(const QString& text);  // it becomes a part of paths

// Versions are times as the clock on the wall shows them, whatever the time zone. They are held as
// universal times, which know no summer.
QDateTime onTheWall(const QDateTime& local);
QDateTime versionOf(const QString& programFile);  // invalid where there is none

struct Descriptor {
    QDateTime ltUpdate;
    QString lcSignature;

    // Nothing when it is missing, or has no time. Other variables in it are not looked at.
    static std::optional<Descriptor> read(const QString& path);
    void write(const QString& path) const;

    static Descriptor retired();  // of a version that is no longer updated
    bool isRetired() const { return ltUpdate.date() == retired().ltUpdate.date(); }
    bool isNewerThan(const QString& programFile) const;  // also than a missing one

    QByteArrayList whatIsSigned(const UpdateNames& names, const QByteArray& package) const;
};

constexpr qint64 LargestDescriptor = 64 << 10;

}  // namespace updater
