/*
 * Builds the booster buttons and the panel that replaces them, and redraws both from a snapshot of
 * the screen's state. made() creates everything once and keeps pointers to the parts that change;
 * show() dereferences them, so it may run only afterwards. Presses go straight to the screen, and
 * the tray changes its looks only at the next show().
 */
#include "level/BoosterTray.h"

#include "assets/TesselAssets.h"
#include "level/Widgets.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"

namespace game {

using namespace Widgets;

namespace {

// Runs parallel to StandInScreen::BOOSTERS: one index picks the picture, the box and the booster,
// so a change of order must be made in both.
constexpr std::string_view PICTURES[] = {"booster_fire", "booster_frost", "booster_lightning", "booster_tornado"};
constexpr double BUTTON_SCALE = 1.35;
constexpr Color EMPTY_TINT = 0x777777;

} // namespace

void BoosterTray::made() {
    Sprite::made();
    _tray = picture(*this, "Elements", {0, 1662});
    // The loop below puts a picture of each booster on the panel, so the panel has to exist by
    // then.
    buildPanel();
    for (std::size_t i = 0; i < StandInScreen::BOOSTERS.size(); ++i) {
        Sprite& box = *_boxes.boosters[i];
        const auto holder = make<Sprite>();
        holder->setPosition(box.at(0)->bounds().center());
        holder->setScale(BUTTON_SCALE);
        box.add(holder);
        button(*holder, PICTURES[i], {}, [this, i] { _screen.pressBooster(StandInScreen::BOOSTERS[i]); });
        // Lies over the button, so it must not take the touches meant for it.
        picture(box, "Counter", {124, 124})->setTouchable(false);
        TextField* stock = caption(box, {130, 134, 60, 50}, 38);

        const Ref<DisplayObject> onPanel = TesselAssets::instance().getImage(PICTURES[i]);
        fit(*_panel, onPanel, {440, 0, 200, 200});
        _items.push_back({holder, stock, onPanel});
    }
}

void BoosterTray::buildPanel() {
    const auto panel = make<Sprite>();
    panel->setY(1680);
    add(panel);
    _panel = panel;
    picture(*panel, "PanelApplyBooster", {});
    _cancel = button(*panel, "BtnNotUsedV", {194, 130}, [this] { _screen.pressCancel(); });
    _apply = button(*panel, "BtnUseV", {886, 130}, [this] { _screen.pressApply(); });
}

void BoosterTray::show(const StandInScreen::Shown& shown) {
    _panel->setVisible(shown.panelVisible);
    _tray->setVisible(!shown.panelVisible);
    _apply->setVisible(shown.applyVisible);
    _cancel->setVisible(shown.cancelVisible);
    for (std::size_t i = 0; i < _items.size(); ++i) {
        const int stock = levelHost().player->getCountById(StandInScreen::BOOSTERS[i]);
        // The boxes belong to the screen and not to _tray, so they are hidden separately.
        _boxes.boosters[i]->setVisible(!shown.panelVisible);
        _items[i].stock->setText(std::to_string(stock));
        // An empty stock only greys the button; a press still reaches the screen.
        _items[i].button->setTint(stock > 0 ? WHITE : EMPTY_TINT);
        _items[i].onPanel->setVisible(shown.wantedBooster == StandInScreen::BOOSTERS[i]);
    }
}

} // namespace game
