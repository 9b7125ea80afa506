#pragma once

#include "engine/base/Bytes.h"

#include <string>
#include <string_view>

namespace eng {

/// The standard alphabet, padded, on one line.
std::string base64(ByteView bytes);

/// Lenient reading skips foreign characters, and a "=" where none can end the text. Strict reading stops at either.
Bytes fromBase64(std::string_view text, bool strict = false);

} // namespace eng
