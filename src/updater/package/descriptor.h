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

// A version is the universal time of the program file, the same in all time zones.
QDateTime versionOf(const QString& programFile);  // invalid where there is none
// Archives and memory files hold no time zone: they are read as if their times were local.
QDateTime readAsUniversal(const QDateTime& time);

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
