// Lines with columns at fixed places: any bytes give cells or a refusal.
#include "exchange/readers/fixed_columns.h"
#include "exchange/readers/text_reader.h"
#include "import_cells.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    return lookAtCells(
        [](QByteArrayView bytes) {
            return exchange::inColumns(exchange::readLines(bytes), {0, 4}, {5, 10}, {15, 8});
        },
        data, size);
}
