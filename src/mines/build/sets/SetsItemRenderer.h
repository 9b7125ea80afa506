#pragma once

#include "mines/build/sets/SetData.h"
#include "ui/controls/Button.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace game {

/// A set, and how far the player is with it.
struct SetsItem {
    enum State { STATE_NONE, STATE_ACTIVE, STATE_INACTIVE, STATE_BUILD, STATE_BUILDED };

    /// The state of a set among all of them.
    static State stateOf(const SetData& set, const std::vector<SetData>& all);

    SetData set;
    State state = STATE_NONE;
};

/// A row of the craft window's first tab.
class SetsItemRenderer final : public ItemRenderer<SetsItem, GUIPart> {
public:
    // They bubble up to the window, with the SetData.
    static constexpr const char* ON_ACTIVATE = "activateSet";
    static constexpr const char* ON_BUILD = "buildSet";

    SetsItemRenderer();

private:
    void onConstructComplete() override;
    void showItem() override;
    void showState();
    void onClick();

    Ref<Button> _button;
};

} // namespace game
