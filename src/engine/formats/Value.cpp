#include "engine/formats/Value.h"

#include "engine/base/Log.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <limits>
#include <ostream>

namespace eng {

struct Value::Shared {
    std::atomic<uint32_t> references = 1; // workers read documents too
};

struct Value::SharedText : Shared {
    std::string text;
};

struct Value::SharedList : Shared {
    std::vector<Value> items;
};

/// Entries in their order. Small objects are searched from the start; larger ones keep a hash table of places.
struct Value::SharedObject : Shared {
    static constexpr size_t MOST_WITHOUT_TABLE = 12;

    std::vector<Entry> entries;
    std::vector<uint32_t> table; // place + 1, or 0 for a free slot; at most half full

    Entry* find(std::string_view key) {
        if (!table.empty()) {
            const uint32_t place = slotOf(key);
            return place ? &entries[place - 1] : nullptr;
        }
        const auto found = std::find_if(entries.begin(), entries.end(), [&](const Entry& e) { return e.key == key; });
        return found == entries.end() ? nullptr : &*found;
    }

    void append(std::string_view key, Value value) {
        entries.push_back({std::string(key), std::move(value)});
        if (entries.size() * 2 > table.size())
            rebuildTable();
        else
            slotOf(entries.back().key) = static_cast<uint32_t>(entries.size());
    }

    void rebuildTable() {
        table.clear();
        if (entries.size() <= MOST_WITHOUT_TABLE)
            return;
        table.resize(std::bit_ceil(entries.size() * 3));
        for (uint32_t place = 0; place < entries.size(); ++place)
            slotOf(entries[place].key) = place + 1;
    }

    /// The slot that holds the key, or the free one where it belongs.
    uint32_t& slotOf(std::string_view key) {
        const size_t mask = table.size() - 1;
        size_t slot = std::hash<std::string_view>()(key) & mask;
        while (table[slot] && entries[table[slot] - 1].key != key)
            slot = (slot + 1) & mask;
        return table[slot];
    }
};

namespace {

/// A gap larger than this comes from a negative or wild index.
constexpr size_t LARGEST_LIST_GAP = 1 << 20;

/// The number that a plain value stands for when it is compared with one of another type.
std::optional<double> comparedNumber(const Value& value) {
    return value.isText() && !value.asText().empty() ? parseNumber(value.asText()) : value.toNumber();
}

} // namespace

Value::Value(std::string text) : Value(Type::Text, new SharedText{{}, std::move(text)}) {}

Value::Value(std::string_view text) : Value(std::string(text)) {}

Value::Value(const char* text) : Value(text ? Value(std::string(text)) : null()) {}

Value Value::list(std::vector<Value> items) {
    return {Type::List, new SharedList{{}, std::move(items)}};
}

Value Value::list(std::initializer_list<Value> items) {
    return list(std::vector<Value>(items));
}

Value Value::object() {
    return {Type::Object, new SharedObject};
}

Value Value::object(std::initializer_list<Entry> entries) {
    Value result = object();
    result.sharedObject()->entries.reserve(entries.size());
    for (const Entry& entry : entries)
        result.set(entry.key, entry.value);
    return result;
}

Value Value::copy() const {
    if (const SharedList* source = sharedList()) {
        Value result = list(source->items);
        for (Value& item : result.sharedList()->items)
            item = item.copy();
        return result;
    }
    if (const SharedObject* source = sharedObject()) {
        Value result(Type::Object, new SharedObject{{}, source->entries, source->table});
        for (Entry& entry : result.sharedObject()->entries)
            entry.value = entry.value.copy();
        return result;
    }
    return *this;
}

void Value::retain() const {
    _data.shared->references.fetch_add(1, std::memory_order_relaxed);
}

void Value::release() {
    if (_data.shared->references.fetch_sub(1, std::memory_order_acq_rel) > 1)
        return;
    if (isText())
        delete static_cast<SharedText*>(_data.shared);
    else if (isList())
        delete sharedList();
    else
        delete sharedObject();
}

Value::SharedList* Value::sharedList() const {
    return isList() ? static_cast<SharedList*>(_data.shared) : nullptr;
}

Value::SharedObject* Value::sharedObject() const {
    return isObject() ? static_cast<SharedObject*>(_data.shared) : nullptr;
}

double Value::numberInText() const {
    return parseNumber(asText()).value_or(0);
}

int Value::toInt() const {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<int64_t>(toInt64(), Limits::min(), Limits::max()));
}

int64_t Value::toInt64() const {
    constexpr double LARGEST = int64_t{1} << 53;
    const double number = toNumber();
    return std::isnan(number) ? 0 : static_cast<int64_t>(std::clamp(number, -LARGEST, LARGEST));
}

std::string Value::toText() const {
    if (isBool())
        return truthy() ? "true" : "false";
    if (isNumber())
        return text(_data.number);
    return isList() || isObject() ? writeJson(*this) : asText();
}

const std::string& Value::asText() const {
    static const std::string NO_TEXT;
    return isText() ? static_cast<SharedText*>(_data.shared)->text : NO_TEXT;
}

bool Value::truthy() const {
    if (isBool() || isNumber())
        return _data.number != 0 && !std::isnan(_data.number);
    return isText() ? !asText().empty() : !isNone();
}

size_t Value::size() const {
    if (isList())
        return sharedList()->items.size();
    return isObject() ? sharedObject()->entries.size() : 0;
}

void Value::clear() {
    if (isList()) {
        sharedList()->items.clear();
    } else if (isObject()) {
        sharedObject()->entries.clear();
        sharedObject()->rebuildTable();
    }
}

Value Value::operator[](std::string_view key) const {
    const Entry* entry = isObject() ? sharedObject()->find(key) : nullptr;
    return entry ? entry->value : Value();
}

bool Value::has(std::string_view key) const {
    return isObject() && sharedObject()->find(key);
}

Value& Value::set(std::string_view key, Value value) {
    if (!isObject())
        logWarning("Value: \"" + std::string(key) + "\" was set on something that is no object");
    else if (Entry* entry = sharedObject()->find(key))
        entry->value = std::move(value);
    else
        sharedObject()->append(key, std::move(value));
    return *this;
}

bool Value::remove(std::string_view key) {
    SharedObject* shared = sharedObject();
    const Entry* entry = shared ? shared->find(key) : nullptr;
    if (!entry)
        return false;
    shared->entries.erase(shared->entries.begin() + (entry - shared->entries.data()));
    shared->rebuildTable();
    return true;
}

std::vector<std::string> Value::keys() const {
    std::vector<std::string> result;
    for (const Entry& entry : entries())
        result.push_back(entry.key);
    return result;
}

Value::Range<Value::Entry> Value::entries() const {
    return {*this, isObject() ? &sharedObject()->entries : nullptr};
}

Value Value::operator[](size_t index) const {
    return isList() && index < size() ? sharedList()->items[index] : Value();
}

Value& Value::push(Value item) {
    return set(size(), std::move(item));
}

Value& Value::set(size_t index, Value item) {
    if (!isList() || index > size() + LARGEST_LIST_GAP) {
        logWarning(isList() ? "Value: an item was set far outside its list"
                            : "Value: an item was set on something that is no list");
        return *this;
    }
    std::vector<Value>& all = sharedList()->items;
    if (index >= all.size())
        all.resize(index + 1);
    all[index] = std::move(item);
    return *this;
}

void Value::insert(size_t index, Value item) {
    if (!isList() || index >= size()) {
        push(std::move(item));
        return;
    }
    std::vector<Value>& all = sharedList()->items;
    all.insert(all.begin() + static_cast<std::ptrdiff_t>(index), std::move(item));
}

bool Value::removeAt(size_t index) {
    if (!isList() || index >= size())
        return false;
    std::vector<Value>& all = sharedList()->items;
    all.erase(all.begin() + static_cast<std::ptrdiff_t>(index));
    return true;
}

int Value::indexOf(const Value& item) const {
    int index = 0;
    for (const Value& candidate : items()) {
        if (candidate == item)
            return index;
        ++index;
    }
    return -1;
}

Value::Range<Value> Value::items() const {
    return {*this, isList() ? &sharedList()->items : nullptr};
}

bool Value::operator==(const Value& other) const {
    if (_type != other._type || size() != other.size())
        return false;
    if (isList())
        return isSame(other) || sharedList()->items == other.sharedList()->items;
    if (isObject()) {
        const auto isInOther = [&](const Entry& entry) {
            const Entry* twin = other.sharedObject()->find(entry.key);
            return twin && twin->value == entry.value;
        };
        return isSame(other) || std::all_of(sharedObject()->entries.begin(), sharedObject()->entries.end(), isInOther);
    }
    return isText() ? asText() == other.asText() : toNumber() == other.toNumber();
}

bool Value::looseEquals(const Value& other) const {
    if (isNone() || other.isNone())
        return isNone() == other.isNone();
    if (_type >= Type::List || other._type >= Type::List)
        return isSame(other);
    if (_type == other._type)
        return *this == other;
    const std::optional<double> number = comparedNumber(*this);
    return number && number == comparedNumber(other);
}

bool Value::isSame(const Value& other) const {
    return _type >= Type::List && _type == other._type && _data.shared == other._data.shared;
}

void PrintTo(const Value& value, std::ostream* out) {
    *out << (value.isUndefined() ? "undefined" : writeJson(value));
}

} // namespace eng
