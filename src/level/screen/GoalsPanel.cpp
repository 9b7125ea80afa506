#include "level/screen/GoalsPanel.h"

#include "assets/TesselAssets.h"
#include "core/log/Autolog.h"
#include "core/screen/DimensionManager.h"
#include "level/GoalIcon.h"
#include "level/screen/Hud.h"
#include "match3/animations/CloudTargetAnimation.h"
#include "match3/animations/FireBallAnimation.h"
#include "match3/elements/spirits/SpiritSplashAnimation.h"
#include "match3/play/VictoryCondition.h"
#include "match3/turn/FruitGame.h"
#include "rules/FruitConstants.h"
#include "ui/view/GUIHelper.h"
#include "ui/view/GUIView.h"

#include <algorithm>

namespace game {

namespace {

constexpr int DOMINO_SLOTS = 3;
constexpr double ICON_SCALE = 0.75, COMBINATION_SCALE = 0.89, BOSS_CLOUD_SCALE = 0.6, TICK_SCALE = 0.7;

Ref<DisplayObject> centered(const Ref<DisplayObject>& picture) {
    picture->centerPivot();
    picture->setPosition(0, 0);
    return picture;
}

/// The icon lies around its origin, and is `side` long where it is longest.
void putInto(Sprite& container, const Ref<DisplayObject>& icon, double side, double scale) {
    const Rect room = container.boundsIn(&container);
    const double longest = std::max(room.width, room.height);
    icon->setScale(side * scale > longest ? longest / side : scale);
    icon->setPosition(room.center());
    container.add(icon);
}

} // namespace

GoalsPanel::GoalsPanel(GUIView& screen, const FruitGame& game, bool domino)
    : _screen(screen), _game(game), _domino(domino) {
    if (const Sprite* first = getIngridPanel(1))
        _slotSize = first->bounds();
    for (int n = 1; n <= GoalSlots::MAX_INGRID_COUNT; ++n)
        for (const std::string& slots :
             {Hud::GOALS + ".PanelIngridItem", Hud::DOMINO + ".PanelIngridItem", Hud::BOSS + ".ItemWeaponBoss"})
            if (Sprite* slot = find(concat(slots, n)))
                slot->setVisible(false);
}

GoalsPanel::~GoalsPanel() = default;

void GoalsPanel::showGoal(int n, const GoalSlots::Goal& goal, const GoalSlots::Goal* before) {
    try {
        before ? react(goal, *before) : addVictory(n, goal);
    } catch (const std::exception& error) {
        Autolog::sendLogToServer(goal.shape == Shape::None ? "addVictory" : "addVictoryCombination", error);
    }
    if (Sprite* slot = getIngridPanel(n))
        GUIHelper::setText(concat(goal.count, "/", goal.need), "tfCount", slot);
}

void GoalsPanel::addVictory(int n, const GoalSlots::Goal& goal) {
    const bool weapon = _game.isBossGame() && !_game.isWinnerBonus();
    Sprite* container = weapon ? getBossItemContainer(n) : getIngridContainer(n);
    if (!container)
        return;
    container->parent()->setVisible(true);

    const Ref<DisplayObject> icon = makeIcon(goal);
    const bool animated = _clouds.contains(goal.type) || goal.type == SPIRIT; // their hidden parts reach far out
    const double side = animated ? CELL_WIDTH : std::max(icon->width(), icon->height());
    const double scale = goal.shape != Shape::None      ? COMBINATION_SCALE
                         : weapon && goal.type == CLOUD ? BOSS_CLOUD_SCALE
                                                        : ICON_SCALE;
    putInto(*container, icon, side, scale);
}

Ref<DisplayObject> GoalsPanel::makeIcon(const GoalSlots::Goal& goal) {
    if (goal.type == FIREBALL)
        return _gunShot = make<FireBallAnimation>();
    if (goal.type == CLOUD)
        return _clouds[goal.type] = make<CloudTargetAnimation>();
    if (goal.type == COLORED_CLOUD)
        return _clouds[goal.type] = make<ColoredCloudTargetAnimation>();

    const auto holder = make<Sprite>();
    holder->add(centered(goalIcon(goal.type, goal.shape)));
    if (goal.type == SPIRIT) {
        holder->add(_spiritSplash = make<SpiritSplashAnimation>());
        _spiritSplash->setName("SpiritSplash");
    }
    return holder;
}

void GoalsPanel::react(const GoalSlots::Goal& goal, const GoalSlots::Goal& before) {
    if (goal.type == FIREBALL && _gunShot)
        _gunShot->play(_game.isBossGame() ? _game.victoryCondition()->gunCount() : goal.count);
    else if (_clouds.contains(goal.type) && goal.count != before.count)
        _clouds[goal.type]->playTarget();
}

void GoalsPanel::showTick(int n) {
    Sprite* slot = getIngridPanel(n);
    if (!slot)
        return;
    const Ref<DisplayObject> tick = _screen.picture("IconCheck");
    tick->setName("IconCheck");
    tick->setScale(TICK_SCALE);
    tick->setPosition(DimensionManager::isPortrait() ? Point{_slotSize.width / 1.7, _slotSize.height / 2.5}
                                                     : Point{_slotSize.width * 0.25, _slotSize.height / 2.2});
    slot->add(tick);
    _markers.push_back(tick);
}

void GoalsPanel::clearVictoryMarkers() {
    for (DisplayObject* tick : std::exchange(_markers, {}))
        tick->dispose();
}

void GoalsPanel::playSpiritSplash() {
    if (_spiritSplash)
        _spiritSplash->play();
}

Sprite* GoalsPanel::find(const std::string& path) const {
    return dynamic_cast<Sprite*>(_screen.findNode(path));
}

Sprite* GoalsPanel::getIngridPanel(int n) const {
    return find(concat(_domino ? Hud::DOMINO : Hud::GOALS, ".PanelIngridItem", n));
}

Sprite* GoalsPanel::getIngridContainer(int n) const {
    const Sprite* slot = getIngridPanel(n);
    return slot ? dynamic_cast<Sprite*>(slot->find("ContainerAva")) : nullptr;
}

Sprite* GoalsPanel::getIngridBg(int n) const {
    if (_domino)
        return n >= DOMINO_SLOTS ? getIngridPanel(DOMINO_SLOTS)
                                 : find(concat(Hud::DOMINO, ".IngridBg_", std::max(n, 1)));
    if (n >= 1 && n < GoalSlots::MAX_INGRID_COUNT)
        return find(concat(Hud::GOALS, ".IngridBg", n));
    return find(Hud::GOALS + (DimensionManager::isPortrait() ? ".ContainerAllItems" : ".IngridBg"));
}

Sprite* GoalsPanel::getBossItemContainer(int n) const {
    return find(concat(Hud::BOSS, ".ItemWeaponBoss", n, ".BgWeaponBoss"));
}

} // namespace game
