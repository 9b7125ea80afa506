#pragma once

#include "tools/server/Exchange.h"

#include <optional>

/// The server's own reading of how commands are wrapped and signed. It uses nothing of the client's, not even the
/// engine's digests, Base64 or number texts, so that each side checks the other.
namespace backend {

/// MD5 as 32 lower-case hexadecimal digits.
std::string digestOf(std::string_view bytes);
/// What the `sig` of an envelope has to be.
std::string signatureOf(const Value& envelope, std::string_view key);

std::string toBase64(std::string_view bytes);
/// None for all but padded Base64 of the standard alphabet.
std::optional<std::string> fromBase64(std::string_view text);

} // namespace backend
