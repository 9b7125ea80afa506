#pragma once

#include "engine/base/Bytes.h"

#include <string>
#include <string_view>

namespace eng {

/// The standard alphabet, padded, on one line.
std::string base64(ByteView bytes);

/// Lenient reading skips foreign characters and ends at a "=" in the third or fourth place of a group. Strict reading
/// stops at the first foreign character or "=".
Bytes fromBase64(std::string_view text, bool strict = false);

} // namespace eng
