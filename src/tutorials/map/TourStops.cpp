/*
 * Holds the tour as a table of stops, in the order they are taken, together with the small
 * functions the table points to. A place function looks its target up afresh on each call and
 * answers with a stage rectangle, or nothing while the target is missing, hidden or covered. The
 * other functions decide whether a stop applies, prepare it, or move the map to it. The stops
 * share isFirstMineClick in the tutorial state: openWheel clears it, and from then on
 * isForeignDialogOpen accepts the tour's own dialogs.
 */
#include "tutorials/map/TourStops.h"

#include "core/events/GameEvent.h"
#include "player/model/UserCraftItems.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/map/FirstMapFace.h"
#include "widgets/mine/BuildFaces.h"
#include "widgets/mine/MineController.h"
#include "widgets/mine/MineWheelFace.h"

namespace game {
namespace {

constexpr const char* HOUSE = "House";
constexpr int LOGS_FOR_HOUSE = 3;
constexpr int ALL_STARS = 15;

// What is pointed at

bool isShown(const DisplayObject* node) {
    // Climbs to the top, since one hidden ancestor hides the node too. A null node skips the loop
    // and is answered with false by the last line.
    for (const DisplayObject* level = node; level; level = level->parent())
        if (!level->visible())
            return false;
    return node && node->onStage();
}

// A missing rectangle counts as nothing rather than as an empty one at 0, 0, so a union can be
// started from nullopt. Spans of x from 10 to 30 and from 20 to 50 give left 10 and width 40.
std::optional<Rect> around(const std::optional<Rect>& one, const std::optional<Rect>& other) {
    if (!one || !other)
        return one ? one : other;
    const double left = std::min(one->x, other->x), top = std::min(one->y, other->y);
    return Rect{left, top, std::max(one->right(), other->right()) - left,
                std::max(one->bottom(), other->bottom()) - top};
}

/// Of what can be seen of it: an empty plot holds the pictures of the finished house as well.
std::optional<Rect> placeOf(const DisplayObject* node) {
    if (!isShown(node))
        return std::nullopt;
    // A node that is no sprite has no children to sort out, so its own bounds serve. A sprite is
    // measured through its visible children alone, and one without any gives nullopt.
    if (!node->asSprite())
        return node->boundsIn(nullptr);
    std::optional<Rect> place;
    for (const DisplayObject* child : node->asSprite()->children())
        place = around(place, placeOf(child));
    return place;
}

/// What lies under a dialog is not there yet.
std::optional<Rect> placeOnScreen(const DisplayObject* node) {
    // The map has to be ready as well, and a null node passes through to placeOf, which gives
    // nullopt for it.
    return DialogManager::isDialogs() || !Display::isMapReady() ? std::nullopt : placeOf(node);
}

DisplayObject* homeButtonNode() {
    return Display::screenMap() ? Display::screenMap()->homeButton() : nullptr;
}

DisplayObject* houseNode() {
    const FirstMapFace* map = FirstMapFace::current();
    return map && map->homeLocation() ? map->homeLocation()->buildingNode(HOUSE) : nullptr;
}

// Without a map this is an empty reference, so callers test it, or what they got from it, before
// they use the mine.
ScreenRef<MapMineFace> mine() {
    const FirstMapFace* map = FirstMapFace::current();
    return map ? map->getMineByID(TourStop::MINE) : ScreenRef<MapMineFace>();
}

std::optional<Rect> homeButton() {
    return placeOnScreen(homeButtonNode());
}

std::optional<Rect> house() {
    return placeOnScreen(houseNode());
}

/// With its bubble, while that is shown.
std::optional<Rect> mineBuilding() {
    // The bubble is asked for only once the building has a place, which also means that the mine
    // exists. A hidden bubble adds nothing to the union.
    const std::optional<Rect> building = placeOnScreen(mine().sprite());
    return building ? around(building, placeOf(mine()->hintWheel())) : std::nullopt;
}

std::optional<Rect> firstLevel() {
    const MineFace* inside = Display::mineLocation();
    // While the map inside is being dragged there is no place, so nothing points at a moving
    // marker.
    return inside && !inside->isDrag() ? placeOnScreen(inside->firstLevelMarker()) : std::nullopt;
}

// NODE is the getter of the dialog that returns the node to point at. This calls placeOf directly,
// because placeOnScreen gives nothing as long as any dialog is open. Until the current dialog
// takes touches, the target counts as not there.
template <class Face, auto NODE>
std::optional<Rect> inDialog() {
    Face* dialog = DialogManager::find<Face>();
    return dialog && DialogManager::currentDialog()->touchable() ? placeOf((dialog->*NODE)()) : std::nullopt;
}

// What is done

bool hasHouse() {
    return houseNode();
}

/// The house leads on to the benches.
bool canBuildMore() {
    return hasHouse() && !UserCraftItems::isUserHave(UserCraftItems::BENCHS_ID);
}

/// The HUD offers it only to a player who has come some way in Mirel's world.
bool hasHomeButton() {
    return hasHouse() && isShown(homeButtonNode());
}

void lookAtHouse() {
    if (FirstMapFace* map = FirstMapFace::current())
        map->goToBuild(HOUSE);
}

void lookAtMine() {
    if (FirstMapFace* map = FirstMapFace::current())
        map->mapGoToMine(TourStop::MINE);
}

void refreshMine() {
    if (mine())
        mine()->updateHintState();
}

void openWheel() {
    // Cleared before the dialog is shown, because isForeignDialogOpen takes the wheel for a
    // foreign dialog while the flag is set. The mine's hint is refreshed after the change, not
    // before it.
    tutorialState().isFirstMineClick = false;
    refreshMine();
    // The result of the roll is handed to the dialog ready-made: the 3 logs of LOGS_FOR_HOUSE.
    const Value logs = Value::object({{UserCraftItems::TYPE_LOGS, LOGS_FOR_HOUSE}});
    DialogManager::showDialog(
        Dialogs::PopupWheel2({.id = TourStop::MINE,
                              .collectedStars = ALL_STARS,
                              .rollData = Value::object({{"wonResources", logs}, {"winSector", 1}})}));
}

void chooseMine() {
    MineController::setMineId(TourStop::MINE);
}

// The order matters: the wheel gives the logs before the house is asked for, and chooseMine sets
// the mine before it is entered. Both stops about further building ask canBuildMore, so a player
// who has the benches goes from the finished house straight to the mine. The backOn of the last
// stop leads to the one that points at the level, so these two must stay neighbours.
constexpr TourStop STOPS[] = {
    {.token = "tutorial_map_home",
     .place = homeButton,
     .until = GameEvent::TUTORIAL_CAME_HOME,
     .applies = hasHomeButton},
    {.token = "tutorial_map_plot", .place = house, .applies = hasHouse, .look = lookAtHouse},

    // The logs.
    {.token = "tutorial_map_mine",
     .place = mineBuilding,
     .until = GameEvent::TUTORIAL_MINE_CLICK,
     .prepare = refreshMine,
     .look = lookAtMine},
    {.token = "tutorial_map_wheel",
     .place = inDialog<MineWheelFace, &MineWheelFace::getSpinWheelButton>,
     .until = GameEvent::TUTORIAL_START_FREE_BTN,
     .prepare = openWheel},
    {.until = GameEvent::TUTORIAL_WHEEL_ROLL_END},

    // The house, and what could be built next.
    {.token = "tutorial_build_3",
     .place = house,
     .until = GameEvent::TUTORIAL_MAIN_HOUSE_CLICK,
     .applies = hasHouse,
     .look = lookAtHouse},
    {.token = "tutorial_map_built",
     .place = inDialog<BuffDialogFace, &BuffDialogFace::nextButton>,
     .until = GameEvent::TUTORIAL_BUFF_CLOSE,
     .applies = hasHouse},
    {.token = "tutorial_map_more",
     .place = house,
     .until = GameEvent::TUTORIAL_MAIN_HOUSE_CLICK2,
     .applies = canBuildMore,
     .look = lookAtHouse},
    {.token = "tutorial_map_source",
     .place = inDialog<BuildDialogFace, &BuildDialogFace::showTutorRes>,
     .until = GameEvent::TUTORIAL_GO_TO_MINE,
     .applies = canBuildMore},

    // Into the mine.
    {.token = "tutorial_map_enter",
     .place = mineBuilding,
     .until = GameEvent::TUTORIAL_MINE_READY,
     .prepare = chooseMine,
     .look = lookAtMine},
    {.token = "tutorial_map_level", .place = firstLevel, .endsWithDialog = true},
    {.until = GameEvent::TUTORIAL_INSIDE_MINE_LEVEL, .backOn = GameEvent::TUTORIAL_CANCEL_MINE_LEVEL},
};

} // namespace

// The span refers to a constant array that lives as long as the program, so references to its
// stops can be kept.
std::span<const TourStop> tourStops() {
    return STOPS;
}

/// The wheel is the first. Before it, one that the player has opened may still be there.
bool isForeignDialogOpen() {
    // One of the three being visible is enough. With no dialog open the answer is false, whatever
    // the flag says.
    const bool isOwn = !tutorialState().isFirstMineClick && (DialogManager::isVisible(Dialogs::PopupWheel2) ||
                                                             DialogManager::isVisible(Dialogs::PopupBuff) ||
                                                             DialogManager::isVisible(Dialogs::PopupBuildMobile));
    return DialogManager::isDialogs() && !isOwn;
}

} // namespace game
