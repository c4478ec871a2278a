// What the disk holds after a machine has stopped: all that was flushed, and of the rest any part.
#pragma once

#include <QByteArray>
#include <QString>
#include <map>
#include <memory>
#include <random>
#include <vector>

#include "tables/file.h"

namespace tables {

// Notes every change to the files of a folder while it lives.
class Recorder {
   public:
    explicit Recorder(const QString& folder);
    ~Recorder();

    std::size_t changes() const { return changes_.size(); }
    // Puts into `folder` what could be left if the machine stopped after that many changes: names
    // change in their order; of each file, every sector is one that was written since the last
    // flush, or the one from then.
    void stopAfter(std::size_t changes, std::mt19937& random, const QString& folder) const;

   private:
    struct Change {
        std::string what;
        QString name, from;
        std::int64_t offset;
        QByteArray bytes;
    };
    struct Content {
        QByteArray flushed;
        std::vector<const Change*> waiting;
    };
    using Names = std::map<QString, std::shared_ptr<Content>>;
    static QByteArray leftOf(const Content& content, std::mt19937& random);

    QString folder_;
    std::map<QString, QByteArray> start_;
    std::vector<Change> changes_;
};

}  // namespace tables
