/*
 * Replaces secret values in a text with a mark, without parsing the text as a document. hideIn
 * works from the left: each round measures what stands at the front, copies it or puts the mark in
 * its place, and cuts it off. hideInText and hideNamed differ only in the origin they pass, which
 * decides whether phrases are spared and whether long encoded runs are hidden. hideField treats a
 * single value by its key and sends other texts through hideInText, while pathOf shortens an
 * address by its own rules.
 */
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
// These must match the whole name, because they also occur inside ordinary words: "sign" in
// "design", "auth" in "author".
constexpr std::string_view SECRET_NAMES[] = {"sig", "sign", "sid", "auth", "e_mail"};
constexpr std::string_view NAME_LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";
constexpr std::string_view BASE64_LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view AUTHORITY = "://";
constexpr size_t SHORTEST_ENCODED_RUN = 40; ///< longer than any word, and than an MD5 id

size_t runLength(std::string_view text, std::string_view letters) {
    return std::min(text.find_first_not_of(letters), text.size());
}

/// The length of the `=` or `": ` with which the text begins; 0 when it begins with neither.
size_t assignmentLength(std::string_view text) {
    // Quotes and backslashes may stand between a name and its sign in a document, or in one nested
    // as text. For `": "abc"` the sign is at 1 and the result is 3, so the value keeps its own
    // opening quote.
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
    // A backslash is stepped over together with the character after it, so an escaped quote does
    // not end the value. In a text that was cut off, end can pass the size, hence the min.
    size_t end = 1;
    while (end < text.size() && text[end] != '"')
        end += text[end] == '\\' ? 2 : 1;
    return std::min(end + 1, text.size());
}

// A mark from an earlier pass has to be noticed: it begins with '[', which valueLength takes for a
// nested value, and the whole rest of the text would be hidden with it.
bool isHidden(std::string_view value) {
    return value.substr(runLength(value, "\\\"")).starts_with(Secrets::HIDDEN);
}

/// "token: none" and "Session::start" are phrases; a colon names a field only in a document or after a field's name.
bool isPhrase(std::string_view name, std::string_view assignment) {
    return assignment.starts_with(':') && !containsText(name, "_") && lower(name) != "password";
}

/// The length of "user:password" in a text that begins with "://user:password@"; 0 for any other.
size_t credentialsLength(std::string_view text) {
    if (!text.starts_with(AUTHORITY))
        return 0;
    text.remove_prefix(AUTHORITY.size());
    // The last '@' before the path counts, since a password may hold one too: "://me:a@b@host/x"
    // gives 6, the length of "me:a@b".
    const size_t at = text.substr(0, text.find_first_of("/?#\" \r\n")).rfind('@');
    return at == text.npos ? 0 : at;
}

enum class Origin { Ours, Unknown };

std::string hideIn(std::string_view text, Origin origin) {
    std::string result;
    const auto keep = [&](size_t length) {
        result += text.substr(0, length);
        text.remove_prefix(length);
    };
    const auto hide = [&](size_t length) {
        result += Secrets::HIDDEN;
        text.remove_prefix(length);
    };
    // Every branch takes at least one byte, so the loop ends. In `token=abc&id=7` the first round
    // copies "token=" and hides "abc", and later rounds copy the rest: `token=[HIDDEN]&id=7`.
    while (!text.empty()) {
        const std::string_view name = text.substr(0, runLength(text, NAME_LETTERS)), rest = text.substr(name.size());
        const std::string_view assignment = rest.substr(0, name.empty() ? 0 : assignmentLength(rest));
        // Paths consist of Base64 letters too, slashes included, so a long one of our own would
        // pass for an encoded run.
        const size_t encoded = origin == Origin::Unknown ? runLength(text, BASE64_LETTERS) : 0;
        // The scheme of an address is not a field, whatever its name; its "://" comes to the front
        // in the next round, where the credentials are looked for.
        if (!assignment.empty() && Secrets::isSecret(name) && !rest.starts_with(AUTHORITY) &&
            (origin == Origin::Unknown || !isPhrase(name, assignment))) {
            keep(name.size() + assignment.size());
            if (!isHidden(text))
                hide(valueLength(text));
        } else if (const size_t credentials = credentialsLength(text)) {
            keep(AUTHORITY.size());
            hide(credentials);
        } else if (encoded >= SHORTEST_ENCODED_RUN) {
            hide(encoded);
        } else {
            // A word is copied whole. Letter by letter, a later round would find the secret name
            // "sign" at the end of "design=3".
            keep(std::max<size_t>(name.size(), 1));
        }
    }
    return result;
}

} // namespace

bool Secrets::isSecret(std::string_view fieldName) {
    const std::string name = lower(fieldName);
    return std::ranges::any_of(SECRET_PARTS, [&](std::string_view part) { return containsText(name, part); }) ||
           std::ranges::count(SECRET_NAMES, name) > 0;
}

// A secret field is replaced whatever the type of its value, a nested document included; an
// undefined value stays undefined.
Value Secrets::hideField(const std::string& key, const Value& value) {
    if (!value.isUndefined() && isSecret(key))
        return HIDDEN;
    return value.isText() ? hideInText(value.asText()) : value;
}

std::string Secrets::hideInText(std::string_view text) {
    return hideIn(text, Origin::Unknown);
}

std::string Secrets::hideNamed(std::string_view text) {
    return hideIn(text, Origin::Ours);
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
