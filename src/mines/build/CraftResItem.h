#pragma once

#include "player/catalog/CraftItemData.h"
#include "ui/controls/Button.h"
#include "ui/dialogs/TesselBaseDialog.h"

namespace game {

/// One resource that a building needs, in a cell of the build dialog: how much of it the player has, a button that buys
/// the rest, and one that leads to its mine. It follows the player's items until it is disposed.
class CraftResItem final : public Dispatcher {
public:
    /// What was missing has been bought.
    static constexpr const char* ON_RES_BUY = "onResBuy";

    /// The dialog's; it serves one row after the other.
    struct Cell {
        Ref<Sprite> node;
        Ref<Button> buy;
        Ref<Button> zoom;
    };

    /// `need` is an {id, count} of that building. A resource without a record or an icon is never ready.
    CraftResItem(TesselBaseDialog& dialog, Cell cell, const Value& need, std::string buildingId);
    void dispose() override;

    /// The player has had enough of it.
    bool readyResourse() const { return _isReady; }

private:
    void made() override;
    void update();
    void buy();
    void onHolderTouch(TouchEvent& event);
    void goToMine();
    int missing() const;

    TesselBaseDialog& _dialog;
    Cell _cell;
    Ref<CraftItemData> _resource;
    int _need;
    std::string _buildingId;
    Sprite* _holder = nullptr;
    bool _isReady = false;
    bool _isBuying = false; ///< its buttons do not answer
};

} // namespace game
