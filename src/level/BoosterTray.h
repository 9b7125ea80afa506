#pragma once

#include "match3/standin/StandInScreen.h"

#include <vector>

namespace game {

/// The four booster buttons with their stock, and the panel that takes their place while one is aimed.
class BoosterTray : public Sprite {
public:
    BoosterTray(StandInScreen& screen, const StandInScreen::Boxes& boxes) : _screen(screen), _boxes(boxes) {}

    void show(const StandInScreen::Shown& shown);

private:
    struct Item {
        DisplayObject* button;
        TextField* stock;
        DisplayObject* onPanel;
    };

    void made() override;
    void buildPanel();

    StandInScreen& _screen;
    const StandInScreen::Boxes& _boxes;
    std::vector<Item> _items; ///< in the order of the screen's BOOSTERS
    DisplayObject* _tray = nullptr;
    Sprite* _panel = nullptr;
    DisplayObject* _apply = nullptr;
    DisplayObject* _cancel = nullptr;
};

} // namespace game
