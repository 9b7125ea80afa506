#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

class TileList;
struct Location;

/// The overview of the world that is on the screen: pages of locations, turned by swiping. A tap on one that the player
/// has reached takes the map to its first level.
class PopupLocationPreview : public KitDialog {
public:
    /// The HUD offers it above this level of Mirel's world.
    static constexpr int AVAILABLE_FROM_LEVEL = 1015;
    static constexpr int LIST_COLS = 2;
    static constexpr int LIST_ROWS = 4;

    PopupLocationPreview();
    ~PopupLocationPreview() override;

private:
    void onConstructComplete() override;
    void createList();
    void createDots();
    void onPageChanged();
    void goTo(const Location& location);

    Ref<TileList> _list;
    Ref<Sprite> _dots;
};

} // namespace game
