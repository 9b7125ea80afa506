#include "tools/server/Signature.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <openssl/evp.h>

namespace backend {
namespace {

/// The signature itself, and what the client adds after signing.
constexpr std::string_view UNSIGNED_FIELDS[] = {"sig",      "install_date",      "gs_uid", "advertising_id",
                                                "kelto_id", "token_for_business"};

const unsigned char* bytesOf(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

/// The shortest digits that read back the same; with an exponent below 1e-6 and from 1e21 on.
std::string numberText(double number) {
    if (number == 0)
        return "0";
    const bool plain = std::abs(number) >= 1e-6 && std::abs(number) < 1e21;
    char room[64];
    const auto format = plain ? std::chars_format::fixed : std::chars_format::scientific;
    std::string text(room, std::to_chars(room, std::end(room), number, format).ptr);
    if (const size_t padded = text.find("e-0"); padded != text.npos)
        text.erase(padded + 2, 1);
    return text;
}

std::string valueText(const Value& value) {
    if (value.isText())
        return value.asText();
    if (value.isNumber())
        return numberText(value.toNumber());
    if (value.isBool())
        return value.truthy() ? "true" : "false";
    if (value.isObject())
        return "[object Object]";
    if (!value.isList())
        return "null";
    std::string joined;
    for (size_t index = 0; index < value.size(); ++index)
        joined += (index > 0 ? "," : "") + valueText(value[index]);
    return joined;
}

/// The order of UTF-16 units. It is that of the UTF-8 bytes, but for U+E000 to U+FFFF, whose first byte is EE or EF:
/// they come after the surrogate pairs, whose first byte is F0 to F4.
bool comesBefore(const std::string& one, const std::string& other) {
    const auto rank = [](unsigned char byte) { return byte == 0xEE || byte == 0xEF ? byte + 0x10 : byte; };
    return std::lexicographical_compare(one.begin(), one.end(), other.begin(), other.end(),
                                        [&](char a, char b) { return rank(a) < rank(b); });
}

} // namespace

std::string digestOf(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr))
        throw std::runtime_error("MD5 is not available");
    constexpr std::string_view DIGITS = "0123456789abcdef";
    std::string text;
    for (unsigned index = 0; index < length; ++index)
        text += {DIGITS[digest[index] >> 4], DIGITS[digest[index] & 15]};
    return text;
}

std::string signatureOf(const Value& envelope, std::string_view key) {
    std::vector<std::string> texts;
    for (const auto& [name, value] : envelope.entries())
        if (std::count(std::begin(UNSIGNED_FIELDS), std::end(UNSIGNED_FIELDS), name) == 0)
            texts.push_back(name + "=" + valueText(value));
    std::sort(texts.begin(), texts.end(), comesBefore);
    std::string whole;
    for (const std::string& text : texts)
        whole += text;
    return digestOf(whole.append(key));
}

std::string toBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytesOf(bytes), int(bytes.size())));
    return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string bytes(text.size(), '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), bytesOf(text), int(text.size()));
    const int padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    if (length < padding)
        return std::nullopt;
    bytes.resize(length - padding);
    // The library overlooks blanks at the ends and padding in the middle.
    return toBase64(bytes) == text ? std::optional(bytes) : std::nullopt;
}

} // namespace backend
