#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "engine/text/TextField.h"
#include "ui/hint/IHintObject.h"

namespace game {

/// The picture of one tooltip: the carrier's text on a rounded slip of paper, with a coin for its "($)". It is enlarged
/// as a whole when the text could not be read otherwise.
class HintBubble : public Sprite {
public:
    explicit HintBubble(const IHintObject& carrier);
    void dispose() override;

    /// Of the paper, as it is shown.
    Point size() const { return _size * scale(); }

private:
    void addPaper();
    void addCoin(TextField& text);

    Ref<Texture> _paper;
    Point _size;
};

} // namespace game
