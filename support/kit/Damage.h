#pragma once

#include "engine/base/Random.h"
#include "engine/formats/Json.h"

namespace kit {

/// Somewhere inside the list or object, puts rubbish in the place of a value, or takes it away.
inline void damage(eng::Value part, eng::RandomSource& chance) {
    const eng::Value rubbish =
        eng::parseJson(R"([null, true, -1, 0.5, 1e300, -2147483648, 2147483647, "", "x", [], [[]], {}, {"a": 1}])");
    const auto anyOf = [&](size_t count) { return static_cast<size_t>(chance.next() * static_cast<double>(count)); };
    if (part.empty())
        return;
    const size_t place = anyOf(part.size());
    const std::string key = part.isObject() ? part.keys()[place] : "";
    const eng::Value inner = part.isObject() ? part[key] : part[place];
    if (!inner.empty() && chance.next() < 0.8)
        damage(inner, chance);
    else if (chance.next() < 0.2)
        part.isObject() ? part.remove(key) : part.removeAt(place);
    else if (part.isObject())
        part.set(key, rubbish[anyOf(rubbish.size())]);
    else
        part.set(place, rubbish[anyOf(rubbish.size())]);
}

} // namespace kit
