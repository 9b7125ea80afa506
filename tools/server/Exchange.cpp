#include "tools/server/Exchange.h"

#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/formats/UrlEncoding.h"

#include <algorithm>

namespace backend {
namespace {

std::string decoded(std::string_view text, bool plusIsBlank) try {
    return eng::decodeComponent(text, plusIsBlank);
} catch (const eng::FormatError&) {
    throw Refusal(Status::MALFORMED, "An escape is broken, or spells no UTF-8");
}

void addFields(Value fields, std::string_view form) {
    while (!form.empty()) {
        const std::string_view field = form.substr(0, form.find('&'));
        form.remove_prefix(std::min(field.size() + 1, form.size()));
        if (const size_t equals = field.find('='); equals != field.npos)
            fields.set(decoded(field.substr(0, equals), true), decoded(field.substr(equals + 1), true));
    }
}

} // namespace

std::string Request::path() const {
    return decoded(target.substr(0, target.find('?')), false);
}

Value Request::form() const {
    const Value fields = Value::object();
    if (const size_t query = target.find('?'); query != target.npos)
        addFields(fields, std::string_view(target).substr(query + 1));
    if (method == "POST")
        addFields(fields, body);
    return fields;
}

Reply Reply::json(const Value& document) {
    return {.type = "application/json", .body = eng::writeJson(document)};
}

std::string required(const Value& fields, std::string_view name) {
    std::string text = fields[name].toText();
    if (text.empty())
        throw Refusal(Status::MALFORMED, "The field " + std::string(name) + " is missing");
    return text;
}

Value objectIn(std::string_view json, std::string_view what) {
    const Value object = eng::tryParseJson(json).value_or(Value());
    if (!object.isObject())
        throw Refusal(Status::MALFORMED, std::string(what) + " is no JSON object");
    return object;
}

} // namespace backend
