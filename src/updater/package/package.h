// An update package that has passed all checks. It is held in memory, so that what is installed or handed
// on is the very bytes that were checked, whoever else can write the folder from which they came.
#pragma once

#include <memory>

#include "platform/transfer/zip.h"
#include "updater/package/descriptor.h"

namespace updater {

// A package that will never do, however often it is tried.
struct Refused {
    QString why;  // a sentence for the user
};

constexpr qint64 LargestPackage = 999'999'999;

class Package {
   public:
    // The one in that folder, with its descriptor. Throws Refused, or TableError when it cannot be read.
    Package(const QString& folder, const UpdateNames& names, const QString& publicKey);

    const Descriptor& descriptor() const { return descriptor_; }
    const platform::ZipArchive& archive() const { return *archive_; }
    void copyInto(const QString& folder) const;  // each of the two files whole or not at all

   private:
    void checkMembers() const;

    const UpdateNames names_;
    Descriptor descriptor_;
    QByteArray bytes_;
    std::unique_ptr<platform::ZipArchive> archive_;
};

// The member at the root that has this name, in whatever letters; null when there is none.
const platform::ZipArchive::Member* memberNamed(const platform::ZipArchive& archive,
                                                const QString& name);

}  // namespace updater
