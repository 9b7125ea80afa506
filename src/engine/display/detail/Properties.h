#pragma once

#include "engine/formats/Value.h"

#include <cmath>
#include <span>
#include <string_view>

namespace eng {

[[gnu::cold]] void logBadNumber();

/// Whether a setter may take the number; one that it may not is logged.
inline bool acceptNumber(double number) {
    if (std::isfinite(number)) [[likely]]
        return true;
    logBadNumber();
    return false;
}

/// A line of the table behind a class's setProp and getProp.
template <class T>
struct NumberProperty {
    std::string_view name;
    double (T::*get)() const;
    void (T::*set)(double);
};

/// The line of that name, or none.
template <class Line, size_t COUNT>
const Line* findProperty(const Line (&table)[COUNT], std::string_view name) {
    for (const Line& line : table)
        if (line.name.size() == name.size() && line.name[0] == name[0] && line.name == name)
            return &line;
    return nullptr;
}

/// False when the table has no such name.
template <class T, size_t COUNT>
bool setNumber(const NumberProperty<T> (&table)[COUNT], T& object, std::string_view name, const Value& value) {
    const NumberProperty<T>* property = findProperty(table, name);
    if (property)
        (object.*property->set)(value.toNumber());
    return property;
}

} // namespace eng
