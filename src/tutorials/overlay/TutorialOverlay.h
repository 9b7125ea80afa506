#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace eng {
class TouchEvent;
class Tween;
} // namespace eng

namespace game {

class HelpBubble;
class TutorialHand;
class Veil;

/// What a tutorial lays over a screen: the veil, Mirel with her sentence, and the hand. It takes every touch but those
/// that the scene leaves open. It knows nothing of what is taught, and works in stage coordinates wherever it lies.
class TutorialOverlay : public Sprite {
public:
    static constexpr double FADE_TIME = 0.4;
    /// A tap that comes sooner was meant for what went before.
    static constexpr double READING_TIME_MS = 500;

    struct Gesture {
        Point from;
        Point to; ///< the same for a tap
    };

    struct Scene {
        std::vector<Rect> lit;
        std::vector<Rect> open; ///< where touches pass
        std::optional<Gesture> hand;

        std::string sentence;
        bool showsSpeaker = true; ///< otherwise the bubble alone
        Rect subject;             ///< what Mirel stands above, or below
        bool below = false;

        std::function<void()> onTap; ///< anywhere that is not open
    };

    explicit TutorialOverlay(Ref<DisplayObject> speaker);
    ~TutorialOverlay() override;

    /// Fades in, or takes the place of the scene before.
    void show(Scene scene);
    /// Fades out; touches pass at once.
    void animateHide();
    /// The same, and then it is disposed.
    void fadeAway();

    bool hits(Point local) override;

private:
    void made() override;
    void onArtLoaded();
    void placeSpeech();
    void popBubble();
    void fadeTo(double alpha, std::function<void()> onDone);
    void onTouch(TouchEvent& event);

    Scene _scene;
    Ref<Veil> _veil;
    Ref<Sprite> _speech = make<Sprite>();
    Ref<DisplayObject> _speaker;
    Ref<HelpBubble> _bubble;
    Ref<TutorialHand> _hand;
    Ref<Tween> _fade;
    int _reading = 0; ///< a timer, pending until the sentence can have been read
    bool _tapBegan = false;
};

} // namespace game
