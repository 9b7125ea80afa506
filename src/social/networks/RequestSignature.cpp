#include "social/networks/RequestSignature.h"

#include "engine/formats/Checksums.h"
#include "engine/formats/Unicode.h"

#include <algorithm>
#include <vector>

namespace game {

std::string RequestSignature::of(const Value& fields, std::string_view key, std::string_view before) {
    std::vector<std::string> pairs;
    for (const auto& [name, value] : fields.entries())
        if (!value.isUndefined()) // such a field does not travel
            pairs.push_back(name + "=" + textOf(value));
    std::sort(pairs.begin(), pairs.end(), [](const auto& a, const auto& b) { return compareUtf16(a, b) < 0; });

    std::string signedText(before);
    for (const std::string& pair : pairs)
        signedText += pair;
    return md5(signedText.append(key));
}

std::string RequestSignature::textOf(const Value& value) {
    if (value.isObject())
        return "[object Object]";
    if (!value.isList())
        return value.isNone() ? "null" : value.toText();

    std::string joined;
    for (size_t i = 0; i < value.size(); ++i)
        joined += (i == 0 ? "" : ",") + textOf(value[i]);
    return joined;
}

} // namespace game
