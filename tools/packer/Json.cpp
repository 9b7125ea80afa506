/*
 * Parses JSON text and reads optional keys, so that a fault in syntax or type ends in a
 * std::runtime_error.
 */
#include "packer/Json.h"

#include <algorithm>
#include <rapidjson/error/en.h>

namespace packer {

void unexpectedJson() {
    throw std::runtime_error("a key is missing, or its value is of the wrong type");
}

rapidjson::Document parseJson(const std::string& text) {
    rapidjson::Document document;
    if (document.Parse<rapidjson::kParseFullPrecisionFlag>(text.c_str()).HasParseError()) {
        const auto line = 1 + std::count(text.data(), text.data() + document.GetErrorOffset(), '\n');
        throw std::runtime_error("line " + std::to_string(line) + ": " +
                                 rapidjson::GetParseError_En(document.GetParseError()));
    }
    return document;
}

std::string textAt(const Json& object, const char* key) {
    return object.HasMember(key) && !object[key].IsNull() ? object[key].GetString() : "";
}

double numberAt(const Json& object, const char* key, double otherwise) {
    // Unlike in textAt, null is no absence here: GetDouble asserts on it, which throws.
    return object.HasMember(key) ? object[key].GetDouble() : otherwise;
}

} // namespace packer
