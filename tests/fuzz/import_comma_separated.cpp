// Comma-separated text: any bytes give cells or a refusal.
#include "exchange/readers/text_reader.h"
#include "import_cells.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    return lookAtCells([](QByteArrayView bytes) { return exchange::readCommaSeparated(bytes); },
                       data, size);
}
