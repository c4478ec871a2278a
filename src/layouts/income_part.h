#pragma once

namespace layouts {

// The parts of an income statement, numbered as its rows have them in IS_PART.
enum class IncomePart { Revenues = 1, Costs, Expenses, Other, Taxes };

}  // namespace layouts
