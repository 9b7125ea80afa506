#pragma once

#include "core/Prelude.h"
#include "core/util/Printable.h"
#include "engine/base/Random.h"
#include "engine/formats/Value.h"

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Small helpers that the whole game shares. Every random draw comes from the engine's one source.
struct Utils {
    struct RoundedTime {
        std::string value;
        int accuracy = 1; ///< seconds after which the text can change
    };
    enum class Merge { Shallow, Deep };

    // Chance.
    /// Uniform over min..max, both included.
    static int randRange(int min, int max);
    /// Uniform in [0, 1).
    static double random();
    /// Takes a random item out of the list; none when it is empty.
    template <class T>
    static std::optional<T> arrayRandomPop(std::vector<T>& list) {
        if (list.empty())
            return std::nullopt;
        const auto place = list.begin() + randRange(0, static_cast<int>(list.size()) - 1);
        std::optional<T> item = std::move(*place);
        list.erase(place);
        return item;
    }
    /// Puts the list into a random order.
    template <class List>
    static void shuffleArray(List& list) {
        eng::shuffle(list);
    }
    /// -1, 0 or 1, and -1 or 1. Never sort with these: a standard sort may leave the list. Use `shuffleArray`.
    static int randomSort();             ///< nothing here calls it
    static int randomSortNoRandomSeed(); ///< nothing here calls it
    /// Digits and Latin letters.
    static std::string randomString(size_t length);
    static char randomChar();

    // Open data. Null gives null.
    /// A list itself, the values of an object, or an empty list.
    static Value toArray(const Value& data);
    /// The keys of an object or the indices of a list.
    static Value toKeysArray(const Value& data); ///< nothing here calls it
    /// Copies every defined value of the sources into the target, or into a new object when that is none.
    static Value extend(Value target, std::initializer_list<Value> sources, Merge merge = Merge::Shallow);

    // Texts and numbers.
    static std::vector<std::string>& sortLongToShort(std::vector<std::string>& texts); ///< nothing here calls it
    static std::string zeroPad(const Printable& value, int width);
    /// The pairs behind the last "?", as an object of texts. Throws on a broken percent escape.
    static Value parseURLParams(std::string_view url);
    /// The two largest units of a countdown in the current language: "1d 4h".
    static RoundedTime formatRoundedTime(int64_t seconds);
    /// The crossed-out price of a sale. The discount is a negative fraction: -0.3 is 30 % off.
    static double createPreviousPrice(double price, double discount = 0.01);
};

} // namespace game
