#pragma once

#include "packer/Files.h"

#include <stdexcept>

// A missing key or a wrong type in a hand-written list is the author's slip, and must not end in an abort.
#define RAPIDJSON_ASSERT(condition) ((condition) ? void() : packer::unexpectedJson())

namespace packer {
[[noreturn]] void unexpectedJson();
}

#include <rapidjson/document.h>

namespace packer {

using Json = rapidjson::Value;

/// Throws with the place of the fault.
rapidjson::Document parseJson(const std::string& text);

/// The text under a key; empty when the key is absent or null.
std::string textAt(const Json& object, const char* key);
/// The number under a key, or `otherwise` when the key is absent.
double numberAt(const Json& object, const char* key, double otherwise);

/// Gives the document in a file to `read`, and adds the file's name to whatever goes wrong.
template <typename Read>
void readJson(const Path& file, Read read) {
    const std::string text = readFile(file);
    try {
        read(parseJson(text));
    } catch (const std::runtime_error& fault) {
        throw std::runtime_error(file.string() + ": " + fault.what());
    }
}

} // namespace packer
