#pragma once

#include <optional>

#include "tables/record.h"

class QWidget;

namespace accounts {

// Opens the account's supporting document, or the selected client's, or lets the person choose beside
// the screen when both have one. `called` is the account's number and name, also when it is gone.
void openDocumentOf(const std::optional<tables::Record>& account, const QString& called,
                    QWidget* screen);

}  // namespace accounts
