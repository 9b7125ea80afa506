#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "ui/hint/IHintObject.h"

namespace game {

/// Gives a tooltip to all that is put into it.
class HintContainer : public Sprite, public IHintObject {
public:
    static constexpr double MAX_WIDTH_LIMIT = 2048; ///< a width from here up is ignored

    void setHintWidth(double width) override {
        if (width < MAX_WIDTH_LIMIT)
            IHintObject::setHintWidth(width);
    }
};

} // namespace game
