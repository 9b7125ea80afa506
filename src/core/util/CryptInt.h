#pragma once

#include <cstdint>

namespace game {

/// An integer that does not stand in memory as itself, so that a memory scanner cannot find a counter by its value.
class CryptInt {
public:
    explicit CryptInt(int value = 0) { setValue(value); }

    int value() const { return static_cast<int>(_scrambled ^ _key); }
    void setValue(int value) {
        _key = _key * 1664525u + 1013904223u; // a new key at every write hides equal steps as well
        _scrambled = static_cast<std::uint32_t>(value) ^ _key;
    }
    void add(int amount) { setValue(value() + amount); }

private:
    std::uint32_t _key = 0x9E3779B9;
    std::uint32_t _scrambled = 0;
};

} // namespace game
