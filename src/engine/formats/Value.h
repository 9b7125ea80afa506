#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <iosfwd>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace eng {

/// Open data: undefined, null, a bool, a number, a text, a list or an object whose keys keep their order.
///
///     Value level = Value::object({{"moves", 20}, {"goals", Value::list({"red", "blue"})}});
///     level["goals"].push("green");
///     for (const auto& [key, value] : level.entries()) ...
///
/// Lists and objects are shared: a `Value` only refers to them, and `copy()` gives one that shares nothing. So that a
/// signature tells what a function changes, whoever changes a document takes it by value, and whoever only reads it
/// takes `const Value&`. Reading never fails: what is not there is undefined.
class Value {
public:
    enum class Type : uint8_t { Undefined, Null, Bool, Number, Text, List, Object };
    struct Entry;
    template <class T>
    class Range;

    // Making one.
    Value() = default;
    Value(std::nullptr_t) : _type(Type::Null) {}
    template <std::same_as<bool> B>
    Value(B flag) : _type(Type::Bool), _data{.number = flag ? 1.0 : 0.0} {}
    template <class N>
    requires(std::is_arithmetic_v<N> && !std::same_as<N, bool>) Value(N number)
        : _type(Type::Number), _data{.number = static_cast<double>(number)} {}
    Value(std::string text);
    Value(std::string_view text);
    Value(const char* text);
    static Value null() { return nullptr; }
    static Value list(std::vector<Value> items);
    static Value list(std::initializer_list<Value> items = {});
    static Value object();
    static Value object(std::initializer_list<Entry> entries);
    /// A list of all that a container of numbers, texts or values holds.
    template <class Container>
    static Value listOf(const Container& items) {
        return list(std::vector<Value>(items.begin(), items.end()));
    }
    /// A deep copy.
    Value copy() const;

    Value(const Value& other) : _type(other._type), _data(other._data) {
        if (isShared())
            retain();
    }
    Value(Value&& other) noexcept : _type(std::exchange(other._type, Type::Undefined)), _data(other._data) {}
    /// Not for temporaries: `object["key"] = 1` would change nothing. That is `object.set("key", 1)`.
    Value& operator=(Value other) & noexcept {
        std::swap(_type, other._type);
        std::swap(_data, other._data);
        return *this;
    }
    ~Value() {
        if (isShared())
            release();
    }

    // What it is.
    Type type() const { return _type; }
    bool isUndefined() const { return _type == Type::Undefined; }
    bool isNull() const { return _type == Type::Null; }
    /// Undefined or null.
    bool isNone() const { return _type <= Type::Null; }
    bool isBool() const { return _type == Type::Bool; }
    bool isNumber() const { return _type == Type::Number; }
    bool isText() const { return _type == Type::Text; }
    bool isList() const { return _type == Type::List; }
    bool isObject() const { return _type == Type::Object; }

    // Reading it as something plain.
    /// True is 1 and a text is read as a number; whatever is no number gives 0.
    double toNumber() const { return isNumber() || isBool() ? _data.number : numberInText(); }
    /// Cut toward zero and kept inside the type's range; NaN gives 0.
    int toInt() const;
    /// The same, but kept within 2^53, up to which whole numbers are exact. So no sum of two overflows.
    int64_t toInt64() const;
    /// Undefined and null give "", lists and objects their JSON.
    std::string toText() const;
    /// The text itself without a copy; "" for all that is no text.
    const std::string& asText() const;
    /// False for undefined, null, false, 0, NaN and "".
    bool truthy() const;
    /// The fallback in place of undefined and null: `entry["moves"].orElse(20).toInt()`.
    Value orElse(const Value& fallback) const { return isNone() ? fallback : *this; }

    // Lists and objects. Changing what is neither is logged and does nothing.
    /// The number of items or keys; 0 for all else.
    size_t size() const;
    bool empty() const { return size() == 0; }
    void clear();

    // Objects.
    Value operator[](std::string_view key) const;
    bool has(std::string_view key) const;
    /// A key that is there keeps its place. Returns this object, for chains.
    Value& set(std::string_view key, Value value);
    /// False when the key was not there.
    bool remove(std::string_view key);
    std::vector<std::string> keys() const;
    Range<Entry> entries() const;

    // Lists. A negative index is one that is not there.
    Value operator[](size_t index) const;
    Value& push(Value item);
    /// Writing beyond the end fills the gap with undefined.
    Value& set(size_t index, Value item);
    void insert(size_t index, Value item);
    bool removeAt(size_t index);
    /// The place of the first item that is `==` to this one, or -1.
    int indexOf(const Value& item) const;
    Range<Value> items() const;

    // Comparing.
    /// Same type and same content, at any depth; the order of keys does not count.
    bool operator==(const Value& other) const;
    /// 100 equals "100", true equals 1, undefined equals null; a list or an object equals only itself.
    bool looseEquals(const Value& other) const;
    /// Whether both refer to the very same list or object.
    bool isSame(const Value& other) const;

private:
    struct Shared;
    struct SharedText;
    struct SharedList;
    struct SharedObject;

    Value(Type type, Shared* shared) : _type(type), _data{.shared = shared} {}
    bool isShared() const { return _type >= Type::Text; }
    void retain() const;
    void release();
    double numberInText() const;
    SharedList* sharedList() const;
    SharedObject* sharedObject() const;

    Type _type = Type::Undefined;
    union Data {
        double number;
        Shared* shared;
    } _data{};
};

struct Value::Entry {
    std::string key;
    Value value;
};

/// The items of a list or the entries of an object, for a `for` loop. It keeps them alive, and the loop never leaves
/// them, whatever is added or removed meanwhile.
template <class T>
class Value::Range {
public:
    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = T;
        using difference_type = std::ptrdiff_t;
        using pointer = const T*;
        using reference = const T&;

        Iterator() = default;
        explicit Iterator(const std::vector<T>* all) : _all(all) {}
        const T& operator*() const { return (*_all)[_index]; }
        const T* operator->() const { return &**this; }
        Iterator& operator++() { return ++_index, *this; }
        Iterator operator++(int) { return std::exchange(*this, ++Iterator(*this)); }
        bool operator==(const Iterator& other) const {
            return ended() || other.ended() ? ended() == other.ended() : _index == other._index;
        }

    private:
        bool ended() const { return !_all || _index >= _all->size(); }

        const std::vector<T>* _all = nullptr;
        size_t _index = 0;
    };
    using value_type = T;
    using const_iterator = Iterator;

    Range(Value owner, const std::vector<T>* all) : _owner(std::move(owner)), _all(all) {}
    Iterator begin() const { return Iterator(_all); }
    Iterator end() const { return {}; }

private:
    Value _owner;
    const std::vector<T>* _all;
};

/// As JSON, or "undefined": for the messages of tests.
void PrintTo(const Value& value, std::ostream* out);

} // namespace eng
