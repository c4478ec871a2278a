#pragma once

#include <QString>

namespace core {

// What kind of client the letter in his profile (ENTITY) stands for.
inline QString GET_ENTITY_DESC(const QString& lcEntity) {
    if (lcEntity == "I") return "Individual";
    if (lcEntity == "S") return "S Corporation";
    if (lcEntity == "P") return "Partnership";
    if (lcEntity == "C") return "Corporation";
    if (lcEntity == "N") return "Not for Profit";
    return "Other";
}

}  // namespace core
