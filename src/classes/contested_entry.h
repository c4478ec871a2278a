// A control whose field another user has changed as well, as a person is told of it (core/contested.h).
#pragma once

#include "classes/controls/input.h"
#include "core/contested.h"

class QWidget;

namespace classes {

// How a person finds it again: its accessible name, or the caption that stands before it.
QString captionOf(const QWidget& control);

core::Contested contestedEntry(Input& input, const QWidget& control, const tables::Value& stored,
                               const tables::Value& typed);

}  // namespace classes
