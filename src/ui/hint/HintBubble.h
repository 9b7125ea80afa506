#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "engine/text/TextField.h"
#include "ui/hint/IHintObject.h"

namespace game {

/// The picture of one tooltip: the carrier's text on a rounded slip of paper, with a coin for its "($)".
class HintBubble : public Sprite {
public:
    explicit HintBubble(const IHintObject& carrier);
    void dispose() override;

    /// Of the paper.
    Point size() const { return _size; }

private:
    void addPaper();
    void addCoin(TextField& text);

    Ref<Texture> _paper;
    Point _size;
};

} // namespace game
