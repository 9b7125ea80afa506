/*
 * Finds a field by joining query and body with "&" on both sides: `a=1` and `b=2` give
 * `&a=1&b=2&`. So `&b=` matches whole names, and the query wins over the body.
 */
#include "engine/net/HttpCall.h"

#include "engine/formats/UrlEncoding.h"

namespace eng {

std::string HttpCall::field(std::string_view name) const {
    const size_t query = url.find('?');
    const std::string fields = "&" + (query == url.npos ? "" : url.substr(query + 1)) + "&" + body + "&";
    const std::string opening = "&" + encodeComponent(name) + "=";
    const size_t found = fields.find(opening);
    if (found == fields.npos)
        return "";
    const size_t start = found + opening.size();
    return decodeComponent(fields.substr(start, fields.find('&', start) - start), true);
}

} // namespace eng
