// What a person has entered where another user has saved something else since it was shown. Neither is to
// replace the other without a word.
#pragma once

#include <QByteArrayList>
#include <QString>
#include <functional>
#include <optional>
#include <vector>

#include "tables/record.h"

namespace core {

struct Contested {
    QString what;  // "1001", "Prior Year #1 - INCOME TAXES"
    QString stored, typed;
};

// "1001:  now A-1, you entered B-2", a line for each.
QString contestedLines(const std::vector<Contested>& contested);

enum class Keep { Typed, Stored };
// Asks which of them to save, with all else that was entered. Nothing: to go back to it.
std::optional<Keep> askWhichToKeep(const QString& title, const QString& what,
                                   const std::vector<Contested>& contested);

// The fields that `typed` and `stored` have both changed since `before`, to different values. Those that only make
// sense together have one name in `together`: when one of them is contested, so is each that differs.
using Together = std::function<QByteArray(const QByteArray& field)>;
QByteArrayList contestedFields(const tables::Record& before, const tables::Record& typed,
                               const tables::Record& stored, const Together& together);

}  // namespace core
