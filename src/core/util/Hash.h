#pragma once

#include <functional>
#include <map>
#include <vector>

namespace game {

/// A map that also lists its keys and its values, both in the order of the keys.
template <class Key, class Item>
struct Hash : std::map<Key, Item, std::less<>> {
    int length() const { return static_cast<int>(this->size()); }

    std::vector<Key> getKeys() const {
        std::vector<Key> keys;
        for (const auto& entry : *this)
            keys.push_back(entry.first);
        return keys;
    }

    std::vector<Item> getValues() const {
        std::vector<Item> values;
        for (const auto& entry : *this)
            values.push_back(entry.second);
        return values;
    }
};

} // namespace game
