/*
 * Leads the player through a fixed list of stops on the first world's map. Each stop subscribes to
 * the events that end it, while the frame handler follows its target, shows the overlay once the
 * target rests and hides it when the target moves away or a dialog intervenes. Until the home
 * button exists the index is negative and the tour only waits. It ends by completing the list, by
 * leaving the map or running out of patience, or by giving way to another account; each of these
 * ends passes through leave(), which hands the map back to the player.
 */
#include "tutorials/map/MapTour.h"

#include "analytics/KeltoStatWrapper.h"
#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangManager.h"
#include "engine/display/Image.h"
#include "engine/tween/Scheduler.h"
#include "player/User.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/MobileNetworkingManager.h"
#include "state/Dispatchers.h"
#include "state/SharedManager.h"
#include "state/TutorialState.h"
#include "tutorials/map/TourStops.h"
#include "tutorials/overlay/TutorialOverlay.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/root/Root3d.h"
#include "widgets/level/LevelFacts.h"
#include "widgets/map/FirstMapFace.h"

namespace game {
namespace {

constexpr const char* SPEAKER = "TutorialWitch";
constexpr double LIGHT_MARGIN = 16;
constexpr double HAND_ROOM = 80; ///< between the light and Mirel
constexpr double AT_REST = 3;    ///< pixels a frame; a button may pulse
constexpr double HAS_MOVED = 40;
constexpr int LEVEL_THAT_STARTS_AFTERWARDS = 2;

Ref<DisplayObject> speaker() {
    // The tutorial's own pack is tried first; without it, or without the picture in it, the
    // general images serve.
    const AssetManagerZip* pack = TesselAssets::instance().tutorialAssets();
    if (Ref<Texture> picture = pack ? pack->getTexture(SPEAKER) : nullptr)
        return make<Image>(std::move(picture));
    return TesselAssets::instance().getImage(SPEAKER);
}

bool isNear(const std::optional<Rect>& one, const std::optional<Rect>& other, double distance) {
    // A missing place is near to nothing, so a target that is absent never counts as resting.
    return one && other && (one->center() - other->center()).length() <= distance;
}

void markAsRun() {
    // The flag serves the running game, the setting the later starts; both have to agree.
    tutorialState().needMapTutorial = false;
    SharedManager::setSetting(SharedManager::KEY_COOKIES, TutorialState::NEED_SHOW_MAP_TUTORIAL, true);
}

void freezeMap(bool frozen) {
    if (FirstMapFace* map = FirstMapFace::current())
        map->setMapFreeze(frozen);
}

} // namespace

void MapTour::install() {
    tutorialState().startMapTutor = {startMapTutor, nullptr};
}

void MapTour::startMapTutor() {
    // A second request during a tour is ignored, for two tours would share the same state and
    // callbacks.
    if (tutorialState().isMapTutorial)
        return;
    // Without the map or its mine there is nothing to lead to, so the tour counts as run and is
    // not asked for again.
    if (const FirstMapFace* map = FirstMapFace::current(); map && map->getMineByID(TourStop::MINE))
        Root3d::instance().add(make<MapTour>());
    else
        markAsRun();
}

MapTour::MapTour() = default;

MapTour::~MapTour() = default;

void MapTour::made() {
    setName("MapTour");
    // Remembered so that onFrame() can tell when a login has changed the player.
    _account = Accounts::current();
    add(_overlay = make<TutorialOverlay>(speaker()));
    TutorialState& state = tutorialState();
    state.isMapTutorial = true;
    state.isFirstMineClick = true;
    state.onResize = {[this] { onResize(); }, this};
    state.animateHide = {[this] { hide(); }, this};
    on(FRAME, this, &MapTour::onFrame);
    DialogManager::clearQueue();
}

// From stop to stop

void MapTour::begin() {
    Log::add("[HelperTL]", "Start Map Tutorial");
    Connection::beginMapTutor();
    if (FirstMapFace* map = FirstMapFace::current()) {
        if (map->homeLocation())
            map->homeLocation()->updateBuildingsStates();
        map->setMinScale();
        map->showLevel(player().level());
        map->setWitchVisible(false);
    }
    // Comes last, since the first stop looks for its target on the map as it has just been scaled
    // and moved.
    enterStop(0);
}

const TourStop& MapTour::stop() const {
    return tourStops()[_index];
}

void MapTour::next() {
    enterStop(_index + 1);
}

void MapTour::enterStop(int index) {
    // The old stop's subscriptions go first; otherwise a late event of that stop would move the
    // tour on once more.
    if (_listener)
        _listener->dispose();
    hide();
    if (index == std::ssize(tourStops()))
        return finish(true);
    _index = index;
    // A stop without a condition always applies. One that does not is passed over before it
    // subscribes to anything, and the last may lead straight to finish().
    if (stop().applies && !stop().applies())
        return next();

    _waited = 0;
    // A stop without a sentence is a free one: the player acts without the overlay.
    tutorialState().onScreen = stop().token;
    freezeMap(false);
    if (stop().prepare)
        stop().prepare();
    if (stop().look)
        stop().look();

    // One owner for all subscriptions of this stop, so that disposing it ends them together.
    _listener = make<Object>();
    if (stop().until)
        displayDispatcher().on(stop().until, _listener, [this] { next(); });
    if (stop().backOn)
        displayDispatcher().on(stop().backOn, _listener, [this] { enterStop(_index - 1); });
    // Other dialogs may open meanwhile; only the mine's start dialog moves the tour on.
    if (stop().endsWithDialog)
        DialogManager::instance().on(ApplicationEvents::DIALOG_SHOW, _listener, [this] {
            if (DialogManager::isVisible(Dialogs::PopupMineStart))
                next();
        });
}

/// A house that was built is kept, however the tour ends.
void MapTour::finish(bool isComplete) {
    markAsRun();
    // If the tour breaks off before the house is built, the craft items return to the saved list,
    // so that it can be begun anew without half its spending.
    if (isComplete || UserCraftItems::isUserHave(UserCraftItems::HOUSE_ID))
        Connection::saveMapTutor();
    else
        UserCraftItems::setList(Saves::load("", false)["resources"]); // one that stood before the tour does so again
    if (isComplete)
        KeltoStatWrapper::trackCustom("tutorial", "map_tutorial_complete");
    // The tour's flags must be cleared before the next level is started, or that start would still
    // find a tutorial running.
    leave();
    if (FirstMapFace* map = FirstMapFace::current(); map && player().level() == LEVEL_THAT_STARTS_AFTERWARDS)
        map->startNextLevel();
}

void MapTour::leave() {
    // Disposing may release the last other reference; this one keeps the object alive to the end
    // of the method.
    const Ref<MapTour> held = this;
    TutorialState& state = tutorialState();
    state.isMapTutorial = state.onScreen = state.isFirstMineClick = false;
    if (_listener)
        _listener->dispose();
    dispose();

    FirstMapFace* map = FirstMapFace::current();
    if (!map)
        return;
    map->setMapFreeze(false);
    map->setTouchableMap(true);
    map->setWitchVisible(true);
    if (const ScreenRef<MapMineFace> mine = map->getMineByID(TourStop::MINE))
        mine->updateHintState();
}

/// A login has brought somebody with houses of their own. They may have their tour still before them, too.
void MapTour::makeWayForPlayer() {
    // The tour is not marked as run here. It has to be left first, since startMapTutor() does
    // nothing while one is running.
    leave();
    if (LevelFacts::isMapTutorialDue())
        startMapTutor();
}

// Following the target

void MapTour::onFrame(Event& frame) {
    // The order matters: leaving the map ends the tour, a login in progress only hides it, and the
    // account is compared once that login is over.
    if (screenState().screen != MAIN_SCREEN && !screenState().isMine())
        return finish(false);
    if (MobileNetworkingManager::isSwitching())
        return hide();
    if (!Accounts::isCurrent(_account))
        return makeWayForPlayer();
    // At a free stop any dialog makes the overlay stand aside. Past that check no dialog is open,
    // so a free stop with a way back returns to the stop before it.
    const bool isFree = _index >= 0 && !stop().token;
    // A dialog could not be closed under the overlay.
    const bool standsAside = isForeignDialogOpen() || (isFree && DialogManager::isDialogs());
    // Also true before the first stop, so that hits() holds back touches while the tour waits for
    // the home button.
    tutorialState().onScreen = !isFree && !standsAside;
    if (standsAside)
        return hide();
    // An invitation, too, closes the dialog that the player was to go on in.
    if (isFree && stop().backOn)
        return enterStop(_index - 1);

    // Only time with nothing shown is counted, and the returns above leave out logins and dialogs
    // that are in the way. show() and enterStop() start the count again.
    if (!_shown && (_waited += *frame.dataAs<double>()) > PATIENCE_SECONDS) {
        Log::e("[HelperTL]", "The map tutorial cannot go on at step", _index);
        return finish(false);
    }
    if (_index < 0 && Display::screenMap() && Display::screenMap()->homeButton())
        begin();
    if (_index < 0 || !stop().place)
        return;

    const FirstMapFace* map = FirstMapFace::current();
    // A map that is being dragged has no resting target, so the overlay hides until it is let go.
    const std::optional<Rect> place = map && map->isDragging() ? std::nullopt : stop().place();
    // Within 40 pixels of where it was shown, the target changes nothing, so a pulsing button does
    // not make the overlay flicker. Beyond that it must rest: moving 10 pixels a frame it stays
    // hidden, moving 2 it is shown. A new target needs two frames, as the first has nothing to
    // compare with.
    if (!isNear(place, _shown, HAS_MOVED))
        isNear(place, _seen, AT_REST) ? show(*place) : hide();
    // Stored after hide(), which clears it; otherwise no two frames could be compared and nothing
    // would be shown.
    _seen = place;
}

void MapTour::show(Rect place) {
    _shown = place;
    _waited = 0;
    if (FirstMapFace* map = FirstMapFace::current()) {
        // The map is kept from moving away under the light, but still takes touches, since the
        // target may lie on it.
        map->setMapFreeze(true);
        map->setTouchableMap(true);
    }
    // A target of 100 by 50 gets a light of 132 by 82.
    const Rect lit{place.x - LIGHT_MARGIN, place.y - LIGHT_MARGIN, place.width + 2 * LIGHT_MARGIN,
                   place.height + 2 * LIGHT_MARGIN};
    TutorialOverlay::Scene scene{.lit = {lit}, .sentence = LangManager::get(stop().token), .subject = lit};
    // Mirel goes below a target in the upper third: on a screen 900 high, one whose middle is
    // above 300. With a dialog open the limit is 600.
    scene.below = place.center().y < DimensionManager::H() / 3.0;
    scene.subject.y -= HAND_ROOM;
    scene.subject.height += 2 * HAND_ROOM;
    if (DialogManager::isDialogs()) {
        // Its own sheet darkens the rest, and Mirel keeps to the edge that is far from the button.
        scene.subject = {0, 0, double(DimensionManager::W()), double(DimensionManager::H())};
        scene.lit = {scene.subject};
        scene.below = place.center().y < DimensionManager::H() * 2 / 3.0;
    }
    // A stop that waits for an event opens just its target, since the tap there has to bring that
    // event about. The others only tell something and go on at a tap.
    if (stop().until || stop().endsWithDialog) {
        scene.open = {place};
        scene.hand = {place.center(), place.center()};
    } else {
        scene.onTap = [this] { next(); };
    }
    // A change of the screen raises the dialogs.
    Root3d::instance().add(this);
    _overlay->show(std::move(scene));
}

void MapTour::hide() {
    _seen.reset();
    // The exchange lets this be called at every frame while the overlay is told to hide only once.
    if (std::exchange(_shown, std::nullopt))
        _overlay->animateHide();
}

void MapTour::onResize() {
    // The lit place is out of date after a resize; onFrame() finds the target again and shows it
    // once it rests. The map is released so that it can move to its new place.
    hide();
    freezeMap(false);
    // After the map has found its own place again.
    call(
        0,
        [this] {
            if (_index >= 0 && stop().look)
                stop().look();
        },
        this);
}

bool MapTour::hits(Point local) {
    // Between two scenes the tour takes every touch itself, so the player cannot act while the
    // target is still moving. Once a scene is shown, its open areas decide.
    return Sprite::hits(local) || (tutorialState().onScreen && !_shown);
}

} // namespace game
