#pragma once

#include "engine/formats/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

/// How deep lists and objects may lie inside each other, in reading and in writing.
constexpr int MAX_JSON_DEPTH = 512;

/// Reads one UTF-8 document; of equal keys the last wins. Throws `FormatError` with the position of the fault.
Value parseJson(std::string_view text);
/// The same for callers to whom a malformed document is an ordinary answer.
std::optional<Value> tryParseJson(std::string_view text);

/// Gives what is written in place of a value; undefined leaves it out. The key of a list's item is its index, that of
/// the whole document "".
using JsonFilter = std::function<Value(const std::string& key, const Value& value)>;

/// Compact JSON. Undefined is left out of objects; elsewhere it is null, as NaN and the infinities are. Throws
/// `FormatError` for a value that is too deep to be read back, as one that holds itself is.
std::string writeJson(const Value& value, const JsonFilter& filter = {});

} // namespace eng
