#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

using Bytes = std::vector<uint8_t>;

/// Bytes that somebody else owns. It is made from `Bytes` and from any text without a word, so one function serves
/// both.
class ByteView : public std::span<const uint8_t> {
public:
    ByteView() = default;
    ByteView(const uint8_t* data, size_t size) : span(data, size) {}
    ByteView(std::span<const uint8_t> bytes) : span(bytes) {}
    ByteView(const Bytes& bytes) : span(bytes) {}
    ByteView(std::string_view text) : span(reinterpret_cast<const uint8_t*>(text.data()), text.size()) {}
    ByteView(const std::string& text) : ByteView(std::string_view(text)) {}
    ByteView(const char* text) : ByteView(std::string_view(text)) {}
};

/// A copy of the bytes or of the text.
inline Bytes toBytes(ByteView bytes) {
    return Bytes(bytes.begin(), bytes.end());
}

/// The same memory seen as text; nothing is copied or checked.
inline std::string_view asText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

inline std::string_view withoutByteOrderMark(std::string_view text) {
    constexpr std::string_view MARK = "\xEF\xBB\xBF";
    return text.starts_with(MARK) ? text.substr(MARK.size()) : text;
}

/// The content of a UTF-8 file as text: a copy, without the byte-order mark.
inline std::string textOf(ByteView bytes) {
    return std::string(withoutByteOrderMark(asText(bytes)));
}

} // namespace eng
