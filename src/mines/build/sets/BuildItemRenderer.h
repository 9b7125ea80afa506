#pragma once

#include "mines/build/sets/SetData.h"
#include "ui/controls/Button.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace game {

class CraftItemData;
class PopupBuildWindow;

/// A building of a set, as its window hands it to a cell.
struct SetRow {
    SetItemData item;
    bool isPrevBuilded = false; ///< all before it stand
    PopupBuildWindow* window = nullptr;
};

/// A cell of PopupBuildWindow: a building, the resources that it takes, and the button that builds it.
class BuildItemRenderer final : public ItemRenderer<SetRow, GUIPart> {
public:
    static constexpr double HEIGHT = 175;
    static constexpr int SLOTS = 3;

    BuildItemRenderer();

    double h() const override { return HEIGHT; }
    /// Of its craft item; −1 without one.
    int id() const { return _id; }

private:
    void onConstructComplete() override;
    void showItem() override;
    void addIcon();
    void showNeeds(const CraftItemData& building);
    void showNeed(int slot, const Value& need);
    void arrangeSlots(int count);
    void addHint(const DisplayObject& over, std::string text, double size);
    void showButton();
    void onBuildClick();
    bool canBuild() const;
    DisplayObject& inPanel(std::string_view name, int slot);

    Ref<Button> _button;
    std::vector<Ref<DisplayObject>> _hints;
    int _id = -1;
};

} // namespace game
