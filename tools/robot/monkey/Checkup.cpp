#include "robot/monkey/Checkup.h"

#include "engine/display/Stage.h"
#include "engine/time/App.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/model/UserBoosters.h"
#include "robot/journey/Sight.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

constexpr double STEP_MS = 300;
constexpr double ANSWER_MS = 1000;
constexpr double FADE_MS = 10'000;         ///< a toast, a tooltip and a prize in flight are gone by then
constexpr double LONGEST_WAY_MS = 900'000; ///< through a lesson, or a level that must be won
constexpr int MOST_TRIES = 4;

bool hasCard() {
    return stage().targetAt({stage().width() / 2, stage().height() / 2}, true) != &stage();
}

/// At the first start a gift may open over the loading screen, and the comic waits for it.
bool isStillLoading() {
    const TesselBaseDialog* dialog = DialogManager::currentDialog();
    return screenState().isNoScreen() || (Display::menuPanel() && !(dialog && dialog->dialogActive));
}

bool isUnlocked() {
    return !isStillLoading() && Root3d::instance().touchable() && !BackLoading::checkBackLoading();
}

bool isOnMap() {
    return screenState().isMap() && Display::isMapReady() && isUnlocked() && !DialogManager::isDialogs() &&
           !tutorialState().isMapTutorial && !hasCard() && !MobileNetworkingManager::isSwitching();
}

DisplayObject* map() {
    return dynamic_cast<DisplayObject*>(Display::mirelWorld() ? Display::mirelWorld() : Display::mainMap());
}

/// The first thing with a picture, seen or not, that belongs neither to the map nor to its HUD.
const DisplayObject* leftoverIn(const DisplayObject& node) {
    if (&node == map() || &node == dynamic_cast<DisplayObject*>(Display::screenMap()))
        return nullptr;
    if (node.name() == "modalBackground" && !node.visible()) // the dialogs' one sheet waits there
        return nullptr;
    if (!node.asSprite())
        return &node;
    for (const DisplayObject* child : node.asSprite()->children())
        if (const DisplayObject* found = leftoverIn(*child))
            return found;
    return nullptr;
}

const DisplayObject* leftover() {
    const DisplayObject* onStage = leftoverIn(stage());
    return onStage ? onStage : leftoverIn(*stage().overlay());
}

std::string pathOf(const DisplayObject& node) {
    const std::string name = node.name().empty() ? demangled(typeid(node).name()) : node.name();
    return node.parent() ? pathOf(*node.parent()) + "/" + name : name;
}

} // namespace

template <class... Words>
void Checkup::giveUp(const Words&... words) {
    if (!_cage.hasFindings())
        _cage.diary.find(Diary::Kind::Stuck, words..., "; ", _cage.watch().summary());
}

void Checkup::run() {
    _cage.diary.note("left alone");
    _paws.lift();
    awaitTouch();
    reachMap();
    inspectStage();
    readCounters();
    probe("the back key", [this] { _paws.pressBack(); });
    probe("the shop's button", [this] { _paws.tap(Display::screenMap()->shopTarget()); });
    probe("the next level's button", [] {
        const int level = Display::mirelWorld() ? player().mirel_level() : player().level();
        if (!Traveller::tapLevel(level))
            dynamic_cast<WorldMapFace*>(map())->showLevel(level);
    });
}

void Checkup::runAndCollect() {
    run();
    if (_cage.hasFindings())
        return;
    _cage.diary.note("all is mended");
    _cage.mendAll();
    collectDebts();
    if (!_cage.passUntil([this] { return !_cage.ledger.isLifeOverdue(); }, PATIENCE_MS) && !_cage.hasFindings())
        _cage.diary.find(Diary::Kind::Ledger, "no life comes back");
    _cage.till.isMoody = true;
}

void Checkup::awaitTouch() {
    for (double waitedMs = 0; !((isUnlocked() || hasCard()) && _paws.hasButton()); waitedMs += STEP_MS) {
        if (waitedMs > PATIENCE_MS || _cage.hasFindings())
            return giveUp("no touch is taken");
        _cage.pass(STEP_MS);
    }
}

void Checkup::reachMap() {
    _cage.watch().startOver();
    for (double walkedMs = 0; !isOnMap(); walkedMs += STEP_MS) {
        if (_cage.watch().isStuck() || walkedMs > LONGEST_WAY_MS || _cage.hasFindings())
            return giveUp("the map cannot be reached");
        _paws.goToMap();
        _cage.pass(STEP_MS);
    }
}

/// A dialog may still open by itself.
void Checkup::inspectStage() {
    for (int tries = 0; tries < MOST_TRIES && !_cage.hasFindings(); ++tries) {
        if (_cage.passUntil([] { return !isOnMap() || !leftover(); }, FADE_MS)) {
            if (isOnMap())
                return;
            reachMap();
        } else if (!_cage.hasFindings()) {
            _cage.diary.find(Diary::Kind::Error, "left on the stage: ", pathOf(*leftover()));
        }
    }
}

/// The HUD shows what the books have agreed to.
void Checkup::readCounters() {
    const auto shows = [](const char* panel, int count) {
        DisplayObject* node = Sight::named(dynamic_cast<DisplayObject&>(*Display::screenMap()), panel);
        return node && Sight::showing(*node, std::to_string(count));
    };
    const auto agree = [&] {
        return !isOnMap() ||
               (shows("PanelCoins", player().coins()) &&
                (shows("PanelHeart", player().life()) || UserBoosters::hasBooster(Booster::AMULET_MAX_LIFE)));
    };
    if (!_cage.passUntil(agree, FADE_MS) && !_cage.hasFindings())
        _cage.diary.find(Diary::Kind::Ledger, "the map shows other coins or lives than the player has");
}

/// Does it again and again, until the map gives way to a dialog.
void Checkup::probe(const char* what, const std::function<void()>& act) {
    for (double waitedMs = 0; isOnMap(); waitedMs += ANSWER_MS) {
        if (waitedMs > PATIENCE_MS || _cage.hasFindings())
            return giveUp(what, " does nothing on the map");
        act();
        _cage.passUntil([] { return !isOnMap(); }, ANSWER_MS);
    }
    reachMap();
}

/// The game asks the store for what is unfinished when it comes to the front, the servers and its own notes at a start.
/// A spin waits in the wheel.
void Checkup::collectDebts() {
    Ledger& ledger = _cage.ledger;
    for (int tries = 0; !ledger.debts().empty() && !_cage.hasFindings();) {
        if (++tries > MOST_TRIES)
            return _cage.diary.find(Diary::Kind::Ledger, "owed and never given: ", ledger.debts().front());
        const std::size_t debts = ledger.debts().size();
        if (tries % 2 == 0) {
            _cage.killAndLaunch(STEP_MS);
            awaitTouch();
        } else {
            app().setBackground(true);
            _cage.pass(STEP_MS);
            app().setBackground(false);
        }
        _cage.passUntil([&] { return ledger.debts().size() < debts || !isOnMap(); }, PATIENCE_MS / MOST_TRIES);
        reachMap();
        if (ledger.owesSpin() && !_cage.hasFindings()) {
            _cage.passUntil([this] { return _paws.tap(Sight::named(stage(), "BtnWheel")); }, FADE_MS);
            _cage.pass(FADE_MS);
            reachMap();
        }
        if (ledger.debts().size() < debts)
            tries = 0;
    }
}

} // namespace game
