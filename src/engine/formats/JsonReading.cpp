#include "engine/formats/Json.h"

#include "engine/base/Bytes.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"

#include <cassert>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <new>

// RapidJSON's stack adds to a null pointer to learn that it has no memory yet.
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>
#pragma clang attribute pop

namespace eng {

namespace {

/// Hears what the parser finds and builds the value. The names of its operations are the parser's.
class ValueBuilder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, ValueBuilder> {
public:
    bool Null() { return add(nullptr); }
    bool Bool(bool flag) { return add(flag); }
    bool RawNumber(const char* digits, size_t length, bool) { return add(parseNumber({digits, length}).value_or(0)); }
    bool String(const char* text, size_t length, bool) {
        return accepts({text, length}) && add(std::string_view(text, length));
    }
    bool Key(const char* text, size_t length, bool) {
        _keys.emplace_back(text, length);
        return accepts(_keys.back());
    }
    bool StartObject() { return descend(); }
    bool StartArray() { return descend(); }

    bool EndObject(size_t count) {
        Value object = Value::object();
        for (size_t left = count; left > 0; --left)
            object.set(_keys[_keys.size() - left], std::move(_values[_values.size() - left]));
        _keys.resize(_keys.size() - count);
        return ascend(count, std::move(object));
    }

    bool EndArray(size_t count) {
        const auto end = std::make_move_iterator(_values.end());
        return ascend(count, Value::list(std::vector<Value>(end - static_cast<std::ptrdiff_t>(count), end)));
    }

    Value document() const { return _values.back(); }
    /// Why the builder itself stopped the parser, or none.
    const char* refusal() const { return _refusal; }

private:
    bool add(Value value) {
        _values.push_back(std::move(value));
        return true;
    }

    bool accepts(std::string_view text) { return isValidUtf8(text) || refuse("The text is not UTF-8."); }
    bool descend() { return ++_depth <= MAX_JSON_DEPTH || refuse("The document is too deep."); }

    bool ascend(size_t count, Value whole) {
        --_depth;
        _values.resize(_values.size() - count);
        return add(std::move(whole));
    }

    bool refuse(const char* reason) {
        _refusal = reason;
        return false;
    }

    std::vector<Value> _values; // of all lists and objects that are still open
    std::vector<std::string> _keys;
    int _depth = 0;
    const char* _refusal = nullptr;
};

struct Reading {
    Value document;
    const char* fault = nullptr;
    size_t position = 0;
};

Reading read(std::string_view whole) {
    const std::string_view text = withoutByteOrderMark(whole);
    const size_t skipped = whole.size() - text.size();
    rapidjson::MemoryStream stream(text.data(), text.size());
    ValueBuilder builder;
    // Numbers come as their digits: the parser's own conversion is not exact.
    const auto result = rapidjson::Reader().Parse<rapidjson::kParseNumbersAsStringsFlag>(stream, builder);
    if (result.IsError()) {
        const char* fault = builder.refusal() ? builder.refusal() : rapidjson::GetParseError_En(result.Code());
        return {{}, fault, skipped + result.Offset()};
    }
    // To the parser a NUL is the end.
    if (stream.Tell() != text.size())
        return {{}, "Something follows the document.", skipped + stream.Tell()};
    return {builder.document()};
}

} // namespace

Value parseJson(std::string_view text) {
    const Reading reading = read(text);
    if (reading.fault)
        throw FormatError("Malformed JSON at position " + std::to_string(reading.position) + ": " + reading.fault);
    return reading.document;
}

std::optional<Value> tryParseJson(std::string_view text) {
    const Reading reading = read(text);
    return reading.fault ? std::nullopt : std::optional(reading.document);
}

} // namespace eng
