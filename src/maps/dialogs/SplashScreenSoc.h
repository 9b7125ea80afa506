#pragma once

#include "shell/Screens.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/MapDialogs.h"

#include <array>

namespace eng {
class Quad;
class TouchEvent;
class Tween;
} // namespace eng

namespace game {

class Button;

/// The story's beginning, for new players: three pictures, of which a tap hurries the next, and a button to the first
/// level. That is loaded behind the comic, which darkens and clears.
///
/// How far it has come outlasts it, so one that is made again in the same run goes on from there.
class SplashScreenSoc : public DialogOf<ComicData>, public ComicFace {
public:
    /// The index of the fade in progress; −1 before the first.
    static int currentTween();

    SplashScreenSoc();
    ~SplashScreenSoc() override;

    void onNext() override;
    void onSkip();
    void hide() override;

private:
    struct Fade {
        int index;
        double toAlpha;
        double seconds;
    };
    static constexpr std::array<Fade, 3> PICTURE_FADES{{{0, 1, 2.5}, {1, 1, 2}, {2, 1, 2}}};
    static constexpr Fade VEIL_FADE{6, 1, 2};
    static constexpr Fade LAST_FADE{7, 0, 1};

    void onConstructComplete() override;
    void onResized() override;
    void onDispose() override;

    void callBack();
    void showPicture(size_t index);
    void offerSkip(bool offered);
    void run(const Fade& fade, DisplayObject& object, std::function<void()> next);
    void onTouch(TouchEvent& event);

    std::array<DisplayObject*, PICTURE_FADES.size()> _pictures{};
    DisplayObject* _skipBacking = nullptr;
    Ref<Button> _skip;
    Ref<Tween> _tween; ///< none between fades
};

} // namespace game
