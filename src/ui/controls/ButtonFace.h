#pragma once

#include "ui/controls/BaseButton.h"

namespace game {

/// All that a button shows, in one sprite that shrinks about its middle under the finger and springs back.
class ButtonFace : public Sprite {
public:
    /// Takes all children out of the container, in their order. The caller puts the face where it belongs.
    static Ref<ButtonFace> gather(Sprite& container);

    void show(BaseButton::State state);
};

} // namespace game
