#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"

#include <cstdint>

namespace game {

/// The checksum of ZIP and PNG.
struct CRC32 {
    /// Over `count` bytes from the offset, cut at the end; a count of 0 means all the rest.
    static uint32_t checkSum(ByteView bytes, size_t offset = 0, size_t count = 0);
};

} // namespace game
