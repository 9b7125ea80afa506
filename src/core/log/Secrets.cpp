#include "core/log/Secrets.h"

#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "engine/formats/Unicode.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view SECRET_PARTS[] = {"token",   "signature", "signed",     "sig_",         "receipt",
                                             "session", "email",     "e-mail",     "password",     "secret",
                                             "_key",    "authkey",   "privatekey", "purchasedata", "purchase_data"};
constexpr std::string_view SECRET_NAMES[] = {"sig", "sign", "sid", "auth", "e_mail"};
constexpr std::string_view NAME_LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";
constexpr std::string_view BASE64_LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr size_t SHORTEST_ENCODED_RUN = 40; ///< longer than any word, and than an MD5 id

size_t runLength(std::string_view text, std::string_view letters) {
    return std::min(text.find_first_not_of(letters), text.size());
}

/// The length of the `=` or `": ` with which the text begins; 0 when it begins with neither.
size_t assignmentLength(std::string_view text) {
    const size_t sign = runLength(text, "\\\"' ");
    if (sign == text.size() || (text[sign] != '=' && text[sign] != ':'))
        return 0;
    return sign + 1 + runLength(text.substr(sign + 1), " ");
}

size_t valueLength(std::string_view text) {
    // Where a nested value ends cannot be told in a document that does not parse.
    if (text.starts_with('{') || text.starts_with('[') || text.starts_with('\\'))
        return text.size();
    if (!text.starts_with('"'))
        return std::min(text.find_first_of("&,;} \r\n"), text.size());
    size_t end = 1;
    while (end < text.size() && text[end] != '"')
        end += text[end] == '\\' ? 2 : 1;
    return std::min(end + 1, text.size());
}

} // namespace

bool Secrets::isSecret(std::string_view fieldName) {
    const std::string name = lower(fieldName);
    return std::ranges::any_of(SECRET_PARTS, [&](std::string_view part) { return containsText(name, part); }) ||
           std::ranges::count(SECRET_NAMES, name) > 0;
}

Value Secrets::hideField(const std::string& key, const Value& value) {
    if (!value.isUndefined() && isSecret(key))
        return HIDDEN;
    return value.isText() ? hideInText(value.asText()) : value;
}

std::string Secrets::hideInText(std::string_view text) {
    std::string result;
    const auto keep = [&](size_t length) {
        result += text.substr(0, length);
        text.remove_prefix(length);
    };
    const auto hide = [&](size_t length) {
        result += HIDDEN;
        text.remove_prefix(length);
    };
    while (!text.empty()) {
        const size_t encoded = runLength(text, BASE64_LETTERS);
        const size_t name = runLength(text, NAME_LETTERS);
        const size_t assignment = name > 0 ? assignmentLength(text.substr(name)) : 0;
        if (assignment > 0 && isSecret(text.substr(0, name))) {
            keep(name + assignment);
            hide(valueLength(text));
        } else if (encoded >= SHORTEST_ENCODED_RUN) {
            hide(encoded);
        } else {
            keep(std::max<size_t>(name, 1));
        }
    }
    return result;
}

std::string Secrets::pathOf(std::string_view url) {
    std::string path(url.substr(0, url.find_first_of("?#")));
    const size_t scheme = path.find("//");
    const size_t host = scheme == path.npos ? 0 : scheme + 2;
    const size_t at = path.rfind('@', path.find('/', host));
    if (at != path.npos && at >= host)
        path.erase(host, at + 1 - host);
    return path;
}

} // namespace game
