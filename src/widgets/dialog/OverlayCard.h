#pragma once

#include "engine/display/Image.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// What a phone shows in front of a game, drawn in the game's own style. It is in no queue and lies on the stage's
/// overlay, so it works above dialogs, the spinner and the touch lock. It takes all touches and keys, and the game
/// behind it is a dimmed still. It ends with one answer.
class OverlayCard : public KitDialog {
public:
    using OnAnswer = std::function<void(bool yes)>;

protected:
    /// With the node of its layout.
    explicit OverlayCard(const char* node, const char* pack = DialogPacks::PREFAIL);

    /// Covers the game now; the card follows when its pack is there. A card that cannot be built answers no.
    void open(OnAnswer onAnswer);
    /// It is gone before the answer is heard.
    void answer(bool yes);

    /// The back key answers no.
    void onClose() override { answer(false); }
    virtual void onEnterKey() {}
    /// An override calls it last.
    void onConstructComplete() override;

private:
    void cover();
    void onResized() override;
    void onDispose() override;

    Weak<Sprite> _cover; ///< holds the card
    Ref<Image> _still;
    Ref<DisplayObject> _shade;
    OnAnswer _onAnswer;
    bool _isYes = false;
};

} // namespace game
