#pragma once

#include "engine/base/Bytes.h"

#include <cstdint>
#include <string>

namespace eng {

/// 32 lower-case hexadecimal digits.
std::string md5(ByteView bytes);
uint32_t crc32(ByteView bytes);

} // namespace eng
