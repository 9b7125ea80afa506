#include "maps/mirel/LevelRoad.h"

#include "assets/TesselAssets.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/display/Stage.h"
#include "engine/input/TouchEvent.h"
#include "engine/text/TextField.h"
#include "maps/common/MapLevelPool.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"

#include <algorithm>

namespace game {
namespace {

constexpr double POINT_DROP = 20; ///< a button stands so much lower than its node

/// A copy, because the layout is read again for the sign on the clouds.
Value fittedToArt(const Value& node) {
    const double k = TesselAssets::getConstructorArtScale();
    const Value point = node.copy();
    if (Value size = point["c"][2]; size.isObject())
        size.set("width", size["width"].toNumber() * k).set("height", size["height"].toNumber() * k);
    if (Value corner = point["m"]; corner.isObject())
        corner.set("tx", corner["tx"].toNumber() * k).set("ty", corner["ty"].toNumber() * k + POINT_DROP);
    return point;
}

} // namespace

Value LevelRoad::getPointConfig(int number, const Value& nodes) {
    const std::string name = "Point_" + std::to_string(number);
    for (const Value& node : nodes.items())
        if (node["name"].asText() == name)
            return node;
    Log::w("[MirelWorldMap]", name + "not found");
    return {};
}

LevelRoad::LevelRoad(std::function<void(MapLevel&)> onRelease) : _onRelease(std::move(onRelease)) {
    setName("levels");
    add(_points);
    add(_numbers);
}

LevelRoad::~LevelRoad() = default;

void LevelRoad::dispose() {
    for (MapLevel* button : std::exchange(_buttons, {})) {
        button->clean();
        button->dispose();
    }
    Sprite::dispose();
}

void LevelRoad::createButtons(AssetStores& assets, int lastLevel, int currentLevel) {
    const Value layout = assets.getObject("MW_Points");
    if (layout.isNone())
        return Log::w("[MirelWorldMap]", "::createPoints - not pointsConfig");
    try {
        for (int level = lastLevel; level > LocationList::LEVELS_OFFSET; --level)
            if (const Value node = getPointConfig(level - LocationList::LEVELS_OFFSET, layout["c"]); !node.isNone())
                addButton(level, fittedToArt(node), assets, level == currentLevel);
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("mw_createPoints", error);
    }
}

void LevelRoad::addButton(int level, const Value& point, AssetStores& assets, bool isCurrent) {
    MapLevel* button = _buttons.emplace_back(MapLevelPool::getButton(std::to_string(level), point, _points, &assets));
    button->update(false, true);
    button->on(TouchEvent::TOUCH, this, [this, button](TouchEvent& event) {
        const Touch* touch = event.touch(button, TouchPhase::Ended);
        if (touch && touch->isAlone && button->enabled())
            _onRelease(*button);
    });
    if (isCurrent) {
        button->hideStars();
        button->blink();
        button->initLevelPulseContainer();
    }
}

MapLevel* LevelRoad::buttonOf(int level) const {
    const auto found =
        std::ranges::find_if(_buttons, [level](MapLevel* button) { return button->numberLevel() == level; });
    return found == _buttons.end() ? nullptr : found->get();
}

void LevelRoad::showButtonsOnScreen(double mapY, double mapScale) {
    for (auto entry = _buttons.rbegin(); entry != _buttons.rend(); ++entry) {
        MapLevel& button = **entry;
        const double screenY = mapY + button.y() * mapScale;
        // It goes when nothing of it is in sight, and its number hangs below it.
        const double margin = button.imageHeight() * mapScale;
        const bool onScreen = screenY > -margin && screenY < stage().height() + margin;
        if (onScreen && !button.parent()) {
            _points->add(&button);
            button.update(false, true);
            _numbers->add(&button.textField());
            button.setVisible(true);
        } else if (!onScreen && button.parent()) {
            button.textField().removeFromParent();
            button.removeFromParent();
        }
    }
}

void LevelRoad::followRecords() {
    UserLevels::dispatcher().on(UserLevels::CHANGE, this, &LevelRoad::onRecordsChanged);
}

void LevelRoad::onRecordsChanged(Event& event) {
    const auto* levels = event.dataAs<std::vector<int>>();
    if (!levels)
        return Log::w("[MirelWorldMap]", "Levels Change No Changed IDs Provided");
    for (const int level : *levels)
        if (MapLevel* button = buttonOf(level))
            button->update(false, true);
}

} // namespace game
