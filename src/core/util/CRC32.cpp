#include "core/util/CRC32.h"

#include "engine/formats/Checksums.h"

#include <algorithm>

namespace game {

uint32_t CRC32::checkSum(ByteView bytes, size_t offset, size_t count) {
    const ByteView rest = bytes.subspan(std::min(offset, bytes.size()));
    return crc32(count == 0 ? rest : ByteView(rest.first(std::min(count, rest.size()))));
}

} // namespace game
