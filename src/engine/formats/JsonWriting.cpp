#include "engine/formats/Json.h"

#include "engine/formats/FormatError.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"

namespace eng {

namespace {

class JsonWriter {
public:
    explicit JsonWriter(const JsonFilter& filter) : _filter(filter) {}

    std::string document(const Value& value) {
        write(_filter ? _filter("", value) : value, 1);
        return std::move(_out);
    }

private:
    void write(const Value& value, int depth) {
        if ((value.isList() || value.isObject()) && depth > MAX_JSON_DEPTH)
            throw FormatError("The value is too deep for JSON, or holds itself");
        if (value.isList())
            writeList(value, depth);
        else if (value.isObject())
            writeObject(value, depth);
        else if (value.isText())
            writeText(value.asText());
        else
            _out += value.isNone() || !std::isfinite(value.toNumber()) ? "null" : value.toText();
    }

    void writeList(const Value& list, int depth) {
        _out += '[';
        size_t index = 0;
        for (const Value& item : list.items()) {
            if (index > 0)
                _out += ',';
            write(_filter ? _filter(std::to_string(index), item) : item, depth + 1);
            ++index;
        }
        _out += ']';
    }

    void writeObject(const Value& object, int depth) {
        _out += '{';
        bool first = true;
        for (const auto& [key, found] : object.entries()) {
            const Value value = _filter ? _filter(key, found) : found;
            if (value.isUndefined())
                continue;
            if (!std::exchange(first, false))
                _out += ',';
            writeText(key);
            _out += ':';
            write(value, depth + 1);
        }
        _out += '}';
    }

    /// A byte that is no UTF-8 becomes U+FFFD, so that whatever is written can be read again.
    void writeText(std::string_view text) {
        _out += '"';
        for (size_t position = 0; position < text.size();) {
            const auto byte = static_cast<uint8_t>(text[position]);
            if (byte >= 0x80)
                appendCharacter(_out, nextCharacter(text, position));
            else if (byte < ' ' || byte == '"' || byte == '\\')
                writeEscape(text[position++]);
            else
                _out += text[position++];
        }
        _out += '"';
    }

    void writeEscape(char character) {
        constexpr std::string_view NAMED = "\"\\\b\f\n\r\t";
        constexpr std::string_view NAMES = "\"\\bfnrt";
        constexpr std::string_view HEX = "0123456789abcdef";
        const size_t named = NAMED.find(character);
        if (named != NAMED.npos)
            _out += {'\\', NAMES[named]};
        else
            _out += {'\\', 'u', '0', '0', HEX[character / 16], HEX[character % 16]};
    }

    const JsonFilter& _filter;
    std::string _out;
};

} // namespace

std::string writeJson(const Value& value, const JsonFilter& filter) {
    return JsonWriter(filter).document(value);
}

} // namespace eng
