#pragma once

#include "core/Prelude.h"

#include <concepts>
#include <cstddef>
#include <exception>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

namespace eng {
class Event;
struct Point;
class Value;
} // namespace eng

namespace game {

/// An argument of any type on its way into a text: a log line, or a place in a translation. It only points at the
/// value, so it costs nothing until it is written, and it must not outlive the call it was made for.
///
/// Numbers and enumerators are written as their shortest decimal, open data and containers as JSON, an exception as
/// its name and message, what is absent as "null". A class speaks for itself through a method `toString()`; any other
/// reads "[object Name]". Pointers, references and optionals stand for what they hold.
class Printable {
public:
    Printable(const char* text) : _value(text), _append(&appendLetters) {}
    template <class T>
    requires(!std::is_array_v<T>) Printable(const T& value) : _value(&value), _append(&appendValue<T>) {
        if constexpr (std::is_base_of_v<std::exception, T>)
            _error = &value;
    }

    void appendTo(std::string& text) const { _append(text, _value); }
    std::string text() const;
    /// The argument, when it is an exception.
    const std::exception* error() const { return _error; }
    /// The argument, when it is open data.
    const Value* data() const;

private:
    template <class T>
    static void appendValue(std::string& text, const void* value) {
        append(text, *static_cast<const T*>(value));
    }

    template <class T>
    static void append(std::string& text, const T& value, bool inList = false) {
        if constexpr (std::is_null_pointer_v<T>)
            text += "null";
        else if constexpr (std::is_same_v<T, bool>)
            text += value ? "true" : "false";
        else if constexpr (std::is_same_v<T, char>)
            appendText(text, {&value, 1}, inList);
        else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
            appendNumber(text, static_cast<double>(value));
        else if constexpr (std::is_pointer_v<T> && std::is_convertible_v<T, const char*>)
            appendText(text, value ? value : "null", inList && value);
        else if constexpr (std::is_convertible_v<const T&, std::string_view>)
            appendText(text, value, inList);
        else if constexpr (std::is_same_v<T, Value>)
            appendData(text, value, inList);
        else if constexpr (requires { value.toString(); })
            appendText(text, value.toString(), inList);
        else if constexpr (std::is_same_v<T, Point> || std::is_base_of_v<std::exception, T>)
            appendKnown(text, value);
        else if constexpr (std::is_convertible_v<const T*, const Event*>)
            appendKnown(text, value);
        else if constexpr (requires { !value, *value; })
            !value ? append(text, nullptr) : append(text, *value, inList);
        else if constexpr (requires { value.begin() != value.end(); })
            appendList(text, value);
        else
            appendObject(text, typeid(value));
    }

    template <class List>
    static void appendList(std::string& text, const List& list) {
        const char* separator = "";
        text += '[';
        for (const auto& item : list) {
            text += separator;
            append(text, item, true);
            separator = ",";
        }
        text += ']';
    }

    static void appendLetters(std::string& text, const void* letters);
    static void appendNumber(std::string& text, double number);
    static void appendText(std::string& text, std::string_view value, bool quoted);
    static void appendData(std::string& text, const Value& value, bool quoted);
    static void appendKnown(std::string& text, const Point& point);
    static void appendKnown(std::string& text, const std::exception& error);
    static void appendKnown(std::string& text, const Event& event);
    static void appendObject(std::string& text, const std::type_info& type);

    const void* _value;
    void (*_append)(std::string&, const void*);
    const std::exception* _error = nullptr;
};

using Printables = std::span<const Printable>;

/// The texts of the arguments with the separator between them.
std::string joined(Printables arguments, std::string_view separator = " ");

/// The texts of the arguments run together: `concat("level_", 7)`.
template <class... A>
std::string concat(const A&... arguments) {
    return joined(std::initializer_list<Printable>{arguments...}, "");
}

} // namespace game
