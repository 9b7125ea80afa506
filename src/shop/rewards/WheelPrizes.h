#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>
#include <vector>

namespace game {

/// What one sector of the wheel of fortune gives.
struct WheelPrize {
    explicit WheelPrize(const Value& record);
    Value record() const;

    bool isCoins() const { return type.starts_with("coins"); }
    /// Into the save and the models.
    void grant() const;

    int id;
    std::string type; ///< "coins_" and their number, or another kind, "_" and the id of an item
    int count;        ///< of that item
    std::string image;
    std::string name; ///< a token
    std::string text; ///< the sector's caption, if it has one
};

/// The prizes of one opening of the wheel, and the order in which they lie on it.
class WheelPrizes {
public:
    /// Lays the server's keys and then the opener's over the configuration. A table that all of them lack is that of
    /// an earlier opening.
    explicit WheelPrizes(const Value& openerData);

    /// Both the prizes and the chances are known.
    static bool initialized();

    /// At random. Before every fifth roll the VIP comes last, and that roll's own prize next to it.
    std::vector<WheelPrize> layOut(size_t sectors) const;
    void countRoll() { ++_rollNumber; }

private:
    int64_t _rollNumber = 0; ///< of the next one, as far as it is known
    int _fifthRollPrize = 0;
};

} // namespace game
