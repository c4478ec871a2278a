// Worksheets of 1-2-3: any bytes give cells or a refusal.
#include "exchange/readers/lotus_reader.h"
#include "import_cells.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    return lookAtCells([](QByteArrayView bytes) { return exchange::readLotus(bytes); }, data, size);
}
