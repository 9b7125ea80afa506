#pragma once

#include "mines/build/sets/SetData.h"
#include "ui/controls/Button.h"
#include "ui/view/GUIPart.h"

namespace game {

/// What a whole set gives, with a button that answers once: when all of it is built, and it is not yet active.
class BuildAllItem final : public GUIPart {
public:
    static constexpr double WIDTH = 175; ///< nothing here uses it
    static constexpr double HEIGHT = 180;

    BuildAllItem(bool isAllBuilt, bool isActivated, SetData set);

private:
    void onConstructComplete() override;
    void showDescription();

    bool _isAllBuilt;
    bool _isActivated;
    SetData _set;
    Ref<Button> _button;
};

} // namespace game
