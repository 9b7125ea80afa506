#include "core/util/Printable.h"

#include "core/util/ObjectUtil.h"
#include "engine/base/Event.h"
#include "engine/base/Geometry.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"

namespace game {

std::string Printable::text() const {
    std::string result;
    appendTo(result);
    return result;
}

const Value* Printable::data() const {
    return _append == &appendValue<Value> ? static_cast<const Value*>(_value) : nullptr;
}

void Printable::appendLetters(std::string& text, const void* letters) {
    text += letters ? static_cast<const char*>(letters) : "null";
}

void Printable::appendNumber(std::string& text, double number) {
    text += eng::text(number);
}

void Printable::appendText(std::string& text, std::string_view value, bool quoted) {
    if (quoted)
        text += writeJson(value);
    else
        text += value;
}

void Printable::appendData(std::string& text, const Value& value, bool quoted) {
    if (value.isText())
        return appendText(text, value.asText(), quoted);
    if (value.isNone())
        return appendLetters(text, nullptr);
    text += value.toText();
}

void Printable::appendKnown(std::string& text, const Point& point) {
    text += concat("(x=", point.x, ", y=", point.y, ")");
}

void Printable::appendKnown(std::string& text, const std::exception& error) {
    text += ObjectUtil::treatClassName(typeid(error)) + ": " + error.what();
}

void Printable::appendKnown(std::string& text, const Event& event) {
    text += toText(event);
}

void Printable::appendObject(std::string& text, const std::type_info& type) {
    text += "[object " + ObjectUtil::treatClassName(type) + "]";
}

std::string joined(Printables arguments, std::string_view separator) {
    std::string text;
    for (const Printable& argument : arguments) {
        if (&argument != arguments.data())
            text += separator;
        argument.appendTo(text);
    }
    return text;
}

} // namespace game
