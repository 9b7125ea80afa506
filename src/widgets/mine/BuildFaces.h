#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

namespace game {

// What the dialogs of the home are to the map tutorial: `DialogManager::find<BuildDialogFace>()`. No node is there
// until the dialog is built.

/// PopupBuildMobile.
class BuildDialogFace {
public:
    /// All but the carousel.
    virtual DisplayObject* windowContainer() = 0;
    /// The button that leads to the mine of the first resource.
    virtual DisplayObject* showTutorRes() = 0;

protected:
    ~BuildDialogFace() = default;
};

/// PopupBuff.
class BuffDialogFace {
public:
    virtual DisplayObject* nextButton() = 0;

protected:
    ~BuffDialogFace() = default;
};

} // namespace game
