// The container of binary office files, around a single stream.
#pragma once

#include <QByteArrayList>
#include <QIODevice>

namespace report_writer {

// The stream is its pieces, one behind the other.
void writeCompoundFile(QIODevice& file, const QString& streamName, const QByteArrayList& pieces);

}  // namespace report_writer
