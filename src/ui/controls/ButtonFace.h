#pragma once

#include "ui/controls/BaseButton.h"

namespace game {

/// All that a button shows, in one sprite that shrinks about its middle under the finger and springs back.
class ButtonFace : public Sprite {
public:
    /// Becomes the only child of the container, and holds the former ones in their order.
    static Ref<ButtonFace> gather(Sprite& container);

    void show(BaseButton::State state);
};

} // namespace game
