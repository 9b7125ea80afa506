#pragma once

#include "engine/display/Sprite.h"
#include "ui/dialogs/DialogRequest.h"

#include <functional>
#include <map>
#include <vector>

namespace eng {
class Tween;
}

namespace game {

class TesselBaseDialog;

/// Shows dialogs for the manager. Each screen has a layer of them; a dark sheet lies under a modal one, and they cross
/// the stage from left to right.
class DialogContainer : public Sprite {
public:
    static constexpr const char* LOG_CH = "[DialogContainer]";
    /// On the container; the data is the dialog, a Ref<TesselBaseDialog>.
    static constexpr const char* HIDE_COMPLETE = "hideComplete";
    /// On the dialog.
    static constexpr const char* START_HIDING = "startHiding";
    static constexpr double SLIDE_TIME = 0.5;
    static constexpr double FADE_TIME = 0.25;

    /// Dialogs open without a sound until the first level of either world is won.
    struct PlayerFacts {
        int level = 1; ///< of the first world
        bool comicShown = false;
        int mirelLevel = 1; ///< counted from 1 too
    };
    static void setPlayerFacts(std::function<PlayerFacts()> facts);

    void showDialog(TesselBaseDialog& dialog, int screen);
    /// Ignored during any slide; a forced one ends the dialog's slide and completes at once.
    void hideDialog(TesselBaseDialog& dialog, bool force = false);

    bool isSliding() const { return !_slides.empty(); }
    bool isHiding(const TesselBaseDialog& dialog) const;
    /// Whether the sheet takes touches now.
    bool isSheetShown() const;
    /// How often that dialog has finished sliding in.
    int getDialogShowCount(DialogId id) const; ///< nothing here calls it

protected:
    void made() override;

private:
    struct Slide {
        Ref<TesselBaseDialog> dialog;
        Ref<Tween> tween;
    };

    Sprite& layerOf(int screen);
    void slideIn(TesselBaseDialog& dialog);
    void slide(TesselBaseDialog& dialog, double x, void (DialogContainer::*complete)(TesselBaseDialog&));
    void stopSlide(const TesselBaseDialog& dialog);
    void completeShow(TesselBaseDialog& dialog);
    void completeHide(TesselBaseDialog& dialog);
    void showSheetUnder(Sprite& layer);
    void lowerSheetFrom(const TesselBaseDialog& dialog);
    void fadeSheet();
    void updateModal();

    Ref<Sprite> _dialogsContainer = make<Sprite>();
    Ref<Sprite> _modalBackground = make<Sprite>();
    std::vector<Ref<Sprite>> _layers; ///< by screen id
    std::vector<Slide> _slides;
    std::vector<Ref<TesselBaseDialog>> _shown;
    std::vector<Ref<TesselBaseDialog>> _hiding; ///< until their hide has been reported
    std::map<std::string_view, int> _dialogShowCount;
};

} // namespace game
