// The numbers under which people know an entry: references, which count on from the last one.
#pragma once

#include <QString>

namespace core {

constexpr int ReferenceWidth = 15;

// AJE009 gives AJE010, AJE99 AJE100. A reference that ends in no digit stays as it is, so does one
// whose successor would be too long.
QString next_reference_number(const QString& prior);

// AJE10 and AJE99 are, in as many digits behind the same letters. AJE9 is not.
bool areCountedAlike(const QString& one, const QString& other);

}  // namespace core
