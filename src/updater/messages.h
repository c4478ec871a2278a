// What the updater says, outside its download. `name` is the product's.
#pragma once

#include <QDateTime>
#include <QString>

#include "tables/error.h"

namespace updater::tell {

void invalidExecution();
void noInternetLibrary();
void noConfiguration(const QString& name);
void noKey(const QString& name);

void noFolderSelected();
void downloadFolderMissing();
void networkFolderMissing();

void leftoverFound(const QString& name);
void mostCurrent(const QString& name);
void sameAsShared(const QString& name, const QString& folder);
void nothingShared(const QString& folder);

void inUse(const QString& name);
void anotherUpdater();
void noRights();
void successful(const QString& name, const QDateTime& before, const QDateTime& after);
void unableToUpdate(const QString& why = {});
void unableToUpdate(const tables::TableError& error);
void stillCutShort(const tables::TableError& error);

}  // namespace updater::tell
