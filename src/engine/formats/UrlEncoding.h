#pragma once

#include <string>
#include <string_view>

namespace eng {

class Value;

/// Every byte as %XX, but for letters, digits and - _ . ! ~ * ' ( )
std::string encodeComponent(std::string_view text);
/// Throws `FormatError` on a broken escape.
std::string decodeComponent(std::string_view text, bool plusIsBlank = false);
/// The fields of an object as "name=value&name=value"; undefined ones are left out.
std::string encodeForm(const Value& fields);

} // namespace eng
