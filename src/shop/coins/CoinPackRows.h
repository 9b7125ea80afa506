#pragma once

#include "player/catalog/CoinPack.h"
#include "ui/controls/Button.h"
#include "ui/view/GUIView.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// The rows of the coin shop, and its two badges. The row of each rank has its own heap of coins, so the rows move to
/// where their packs belong: a player who has never paid finds the cheapest on top, any other the dearest. A first
/// purchase does not turn them over under the player's finger; the next opening does.
class CoinPackRows {
public:
    using OnPay = std::function<void(const CoinPack&)>;

    /// Shows those of the packs that are meant for the player.
    CoinPackRows(GUIView& shop, const std::vector<Ref<CoinPack>>& packs, std::string currency, const OnPay& onPay);

    /// Anew, with the packs and the actions of the moment.
    void fill();

private:
    struct Row {
        int rank = 0;
        Sprite* node = nullptr;
        Ref<Button> pay;
    };

    /// Returns the coins that come on top.
    int showContents(const Row& row, const CoinPack& pack);
    void placeBadge(const CoinPack& pack, double y);

    GUIView& _shop;
    std::vector<Ref<CoinPack>> _packs;
    std::string _currency;
    std::vector<Row> _rows;
    std::vector<double> _places; ///< from the top
    DisplayObject& _popular;
    DisplayObject& _best;
};

} // namespace game
