#pragma once

#include "core/Prelude.h"

#include <string>
#include <string_view>

namespace eng {
class Value;
}

namespace game {

/// Keeps tokens, signatures, receipts, session keys and e-mail addresses out of the log, which gets uploaded.
struct Secrets {
    static constexpr const char* HIDDEN = "[HIDDEN]";

    static bool isSecret(std::string_view fieldName);

    /// A filter for the JSON writer. It also looks into texts, where documents and addresses may be nested.
    static Value hideField(const std::string& key, const Value& value);
    /// For a text of unknown form: hides what follows `name=` or `"name":` of a secret field, and long runs of Base64.
    static std::string hideInText(std::string_view text);
    /// For our own words, which hold paths and phrases such as "token: none": hides what follows `name=`, `"name":` and
    /// `two_words:` of a secret field. Both hide the credentials in an address.
    static std::string hideNamed(std::string_view text);
    /// The address without its query and its credentials.
    static std::string pathOf(std::string_view url);
};

} // namespace game
