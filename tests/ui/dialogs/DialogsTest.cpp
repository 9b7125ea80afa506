/*
 * Drives dialogs from request through loading, slide in, hide and disposal on simulated time. A
 * scripted probe stands behind four keys and can run a callback at a chosen step of its life. The
 * fixture stores a small pack, sets up the screen, the root and the dialog manager in that order,
 * and records the events they send. Tests ask for dialogs, step the clock, close them in turn and
 * compare names and events. A shared check looks for leftovers: a sheet, a spinner, a lock or a
 * probe that was not freed.
 */
#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/log/TraceLog.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Random.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/ZipWriter.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/io/Files.h"
#include "engine/sound/Sound.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "state/AppState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"
#include "ui/root/Spinner.h"
#include "ui/view/GUIConstructor.h"

namespace {

using namespace game;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// In the order of a dialog's life. Tests loop from Data to Dispose and pick steps by number, so
// None has to stay first and Dispose last.
enum class Step { None, Data, Load, Loaded, Construct, Show, ShowComplete, Hide, HideComplete, Dispose };

/// A probe does `act` at that step of its life.
struct Script {
    Step at = Step::None;
    // Must be set when `at` is a real step. No hook reports None, so an empty act is never called
    // then.
    std::function<void(TesselBaseDialog&)> act;
    std::string node = "Box";
    bool modal = true;
    bool animated = true;
    int packMs = 0; ///< until its pack is there
};

class PopupProbe : public DialogOf<Script> {
public:
    // Counts the living probes; expectNothingLeft wants the number back at zero.
    PopupProbe() : DialogOf({.pack = "Probes"}) { ++runState<int>(); }
    ~PopupProbe() override {
        if (int* alive = runStateIfMade<int>())
            --*alive;
    }

private:
    void reach(Step step) {
        if (data().at == step)
            data().act(*this);
    }
    void onData() override {
        _atlasNameDialog = data().node;
        setModal(data().modal);
        setAnimated(data().animated);
        reach(Step::Data);
    }
    // clang-format off
    void load() override { data().packMs > 0 ? void(after(data().packMs, [this] { begin(); }, this)) : begin(); }
    // Load and ShowComplete are reported after the base has done its part; Loaded, Construct and
    // HideComplete before it, so an act that throws there keeps the base part from running.
    void begin() { DialogOf::load(); reach(Step::Load); }
    void onLoadComplete() override { reach(Step::Loaded); DialogOf::onLoadComplete(); }
    void onConstructComplete() override { reach(Step::Construct); DialogOf::onConstructComplete(); }
    void reinit() override { reach(Step::Show); }
    void onShowComplete() override { DialogOf::onShowComplete(); reach(Step::ShowComplete); }
    void onHide() override { reach(Step::Hide); }
    void onHideComplete() override { reach(Step::HideComplete); DialogOf::onHideComplete(); }
    void onDispose() override { reach(Step::Dispose); }
    // clang-format on
};

constexpr DialogKey<Script> A{"A"}, B{"B"}, C{"C"}, D{"D"};
constexpr char LAYOUT[] = R"({"name": "Probes", "c": [{"name": "Empty", "c": []},
    {"name": "Box", "width": 101, "height": 400, "c": [
        {"name": "Area", "cn": "gui::Container", "x": 0, "y": 0, "width": 101, "height": 400}]}]})";

void fail(TesselBaseDialog&) {
    throw Error("broken");
}

class DialogFlow : public kit::EngineTest {
protected:
    DialogFlow() {
        TraceLog::settings().output = [](const std::string&) {};
        ZipWriter pack;
        pack.add("Probes.json", toBytes(LAYOUT));
        kit::putFile("art/Probes.zip", pack.finish());

        DimensionManager::init();
        DimensionManager::setW_S(1080);
        DimensionManager::setH_S(1920);
        GUIConstructor::initialize(1080, 1920);
        Root3d::initTessel();
        DialogManager::init(Root3d::instance());
        for (const DialogKey<Script>& key : {A, B, C, D})
            DialogManager::addRows({DialogRow::of<PopupProbe>(key)});
        // Without this flag requests are refused, not kept for later.
        appState().langReady = true;
        // These come from the manager, the disposal below through the global EventManager. Both
        // land in one list, so their order can be compared.
        for (const char* type : {"dialogShow", "dialogHide", "dialogClose", "firstDialogShow", "lastDialogHide",
                                 "stackDialogsFinished", "screen_change"})
            DialogManager::instance().on(type, _listener, [this, type] { _events.push_back(type); });
        EventManager::add(
            "dialogDisposeComplete", _listener, [this] { _events.push_back("disposed"); }, 1);
        step(0);
    }

    // Expects an empty queue, since it returns whatever dialog is current once loading and the
    // slide have had their second.
    static TesselBaseDialog& open(const DialogRequest& request) {
        DialogManager::showDialog(request);
        step(1000);
        return *DialogManager::currentDialog();
    }
    static std::string shown() { return std::string(DialogManager::currentDialogClass().name); }
    /// The names of all dialogs that come, as each is closed.
    static std::string closeAll() {
        std::string names;
        // Waits first, because closing is ignored during a slide. A name is one letter, so the
        // size counts dialogs and ends the loop if one never goes.
        for (step(1500); DialogManager::isDialogs() && names.size() < 1000; step(1500)) {
            names += shown();
            DialogManager::hideCurrentDialogs();
        }
        return names;
    }
    static void expectNothingLeft() {
        EXPECT_FALSE(DialogManager::isDialogs());
        EXPECT_FALSE(DialogManager::container().isSliding());
        EXPECT_EQ(stage().targetAt({540, 960}), &stage()) << "a sheet or a dialog";
        EXPECT_FALSE(BackLoading::checkBackLoading());
        EXPECT_EQ(DimensionManager::stackWaitConstructComplete(), 0);
        EXPECT_EQ(runState<int>(), 0) << "dialogs that were not freed";
    }
    std::vector<std::string> takeEvents() { return std::exchange(_events, {}); }

private:
    Ref<Object> _listener = make<Object>();
    std::vector<std::string> _events;
};

TEST_F(DialogFlow, ADialogLoadsBehindTheSpinnerSlidesInOverTheSheetAndFreesItsPacks) {
    DialogManager::showDialog(A);
    const Weak<TesselBaseDialog> dialog = DialogManager::find<PopupProbe>();
    // Held beyond the dialog's end, to see that its packs are emptied and not merely let go.
    const Ref<AssetManagerZip> assets = dialog->assetManager();
    EXPECT_TRUE(BackLoading::checkBackLoading());

    stepUntil([&] { return dialog->onStage(); }, 1000);
    EXPECT_FALSE(BackLoading::checkBackLoading() || dialog->touchable());
    EXPECT_LE(dialog->bounds().right(), 0);
    step(520);
    EXPECT_TRUE(dialog->dialogActive && dialog->touchable() && dialog->showComplete());
    EXPECT_EQ(std::pair(dialog->x(), dialog->height()), std::pair(297.0, 1920.0));
    EXPECT_EQ(stage().targetAt({5, 5})->parent()->name(), "modalBackground");
    EXPECT_THAT(takeEvents(), ElementsAre("firstDialogShow", "dialogShow"));

    // With a slide, dialogHide is sent at its start and the other events after it; without one,
    // dialogHide comes last.
    dialog->onCloseCallback();
    EXPECT_FALSE(dialog->dialogActive || dialog->touchable());
    EXPECT_THAT(takeEvents(), ElementsAre("dialogHide"));
    step(520);
    EXPECT_THAT(takeEvents(), ElementsAre("disposed", "stackDialogsFinished", "stackDialogsFinished", "lastDialogHide",
                                          "dialogClose"));
    EXPECT_THAT(assets->getObjectNames(), IsEmpty());
    // The sheet outlasts the dialog and needs a little longer to go.
    EXPECT_TRUE(DialogManager::container().isSheetShown());
    step(260);
    expectNothingLeft();
    EXPECT_EQ(DialogManager::container().getDialogShowCount(A), 1);
}

TEST_F(DialogFlow, TheScreenStaysDarkWhileTheNextDialogLoads) {
    open(A);
    const DisplayObject& sheet = *stage().targetAt({5, 5})->parent();
    // B waits a second for its pack, so 500 ms into its turn it is still off the stage, and the
    // sheet has to cover the gap.
    DialogManager::showDialog(B({.packMs = 1000}));
    DialogManager::hideCurrentDialogs();
    ASSERT_TRUE(stepUntil([] { return shown() == "B"; }, 1000));
    step(500);
    EXPECT_FALSE(DialogManager::currentDialog()->onStage());
    EXPECT_TRUE(sheet.visible() && sheet.alpha() == 1);
    EXPECT_EQ(closeAll(), "B");
    expectNothingLeft();
}

TEST_F(DialogFlow, WithoutASlideTheHideIsAnnouncedLast) {
    TesselBaseDialog& dialog = open(A({.modal = false, .animated = false}));
    EXPECT_FALSE(DialogManager::container().isSheetShown());
    DialogManager::showDialog(B);
    takeEvents();
    // It all happens within this call: A is disposed, B takes its turn, and the hide is told last.
    // `dialog` must not be used afterwards.
    dialog.hide();
    EXPECT_THAT(takeEvents(), ElementsAre("disposed", "firstDialogShow", "dialogClose", "dialogHide"));
    EXPECT_EQ(closeAll(), "B");
}

TEST_F(DialogFlow, AFingerThatWasDownBeforeADialogCamePressesNothingBehindIt) {
    const auto button = make<Quad>(100, 100, 0);
    bool pressed = false;
    button->on(TouchEvent::TOUCH, button,
               [&](TouchEvent& event) { pressed |= event.touch(button, TouchPhase::Ended) != nullptr; });
    stage().addAt(button, 0);
    input().down(Input::FINGER, 50, 50);
    stepFrames(1);
    open(A);
    input().up(Input::FINGER);
    stepFrames(1);
    EXPECT_FALSE(pressed);
}

TEST_F(DialogFlow, RequestsTakeTheirTurns) {
    using Asked = std::vector<std::pair<DialogRequest, DialogTurn>>;
    // Each case begins with A on show. A name may wait twice, and makeFirst passes those waiting
    // but not the one shown. By default a request for the visible A is dropped; with checkVisible
    // off it comes again after B, yet not directly after itself. In the sixth case the makeFirst
    // request brings nothing, and the A already waiting goes too. In the last one C alone follows:
    // B is for another screen, one key has no row and one request is empty.
    const std::pair<Asked, const char*> cases[] = {
        {{{B, {}}, {C, {}}, {B, {}}}, "ABCB"},
        {{{B, {}}, {C, {}}, {D, {.makeFirst = true}}}, "ADBC"},
        {{{A, {}}, {B, {}}}, "AB"},
        {{{A, {.checkVisible = false}}, {B, {}}}, "AB"},
        {{{B, {}}, {A, {.checkVisible = false}}}, "ABA"},
        {{{B, {}}, {A, {.checkVisible = false}}, {A, {.makeFirst = true}}}, "AB"},
        {{{B, {.screen = 1}}, {DialogKey("NoRow"), {}}, {DialogRequest(), {}}, {C, {.screen = 6}}}, "AC"},
    };
    DialogManager::changeScreen(6);
    for (const auto& [asked, order] : cases) {
        DialogManager::showDialog(A);
        for (const auto& [request, turn] : asked)
            DialogManager::showDialog(request, turn);
        EXPECT_EQ(closeAll(), order);
    }
    // B from the last case still waits for screen 1. It does not count for the current screen, and
    // clearing that one leaves it alone.
    EXPECT_TRUE(DialogManager::isPending(B) && DialogManager::isQueueEmpty());
    DialogManager::clearQueue(DialogManager::CURRENT_SCREEN);
    EXPECT_FALSE(DialogManager::isQueueEmpty(DialogManager::ALL_SCREENS));
    DialogManager::changeScreen(1);
    EXPECT_EQ(closeAll(), "B");
}

TEST_F(DialogFlow, RefusedRequestsAreLostAndHoldNobodyUp) {
    appState().langReady = false;
    DialogManager::showDialog(A);
    appState().langReady = true;
    EXPECT_FALSE(DialogManager::isPending(A));

    for (const DialogRequest request : {A, B, A, C})
        DialogManager::showDialog(request, {.screen = 2});
    // Both waiting requests for A are passed over on screen 2 and do not return: once the
    // restriction is lifted, A comes a single time, for the new request.
    DialogManager::setScreenRestriction(2, A);
    DialogManager::changeScreen(2);
    EXPECT_EQ(closeAll(), "BC");
    DialogManager::clearScreenRestrictions(2);
    DialogManager::showDialog(A);
    EXPECT_EQ(closeAll(), "A");
}

TEST_F(DialogFlow, ADetourComesBackWithTheSameRecord) {
    const DialogRequest kept = open(A).request();
    // The change goes into the record that the request carries, so the second A, asked for with it
    // while B hides, reads modal as false.
    kept.record<Script>()->modal = false;
    DialogManager::showDialog(B({.at = Step::Hide, .act = [&](auto&) { DialogManager::showDialog(kept); }}));
    for (int closed = 0; closed < 2; ++closed) {
        DialogManager::hideCurrentDialogs();
        step(1500);
    }
    EXPECT_EQ(shown(), "A");
    EXPECT_FALSE(DialogManager::currentDialog()->isModal());
}

TEST_F(DialogFlow, ClosingIsIgnoredDuringASlideAndUnderATutorial) {
    int hides = 0;
    DialogManager::showDialog(A({.at = Step::Hide, .act = [&](auto&) { ++hides; }}));
    // This is in the middle of the slide: the close below runs onHide, hence the 1, but A stays.
    // Under the tutorial not even onHide runs, until the close is forced.
    step(300);
    DialogManager::hideCurrentDialogs();
    step(1500);
    EXPECT_EQ(std::pair(shown(), hides), std::pair(std::string("A"), 1));

    tutorialState().onScreen = true;
    DialogManager::hideCurrentDialogs();
    step(1500);
    EXPECT_EQ(std::pair(shown(), hides), std::pair(std::string("A"), 1));
    DialogManager::hideCurrentDialogs(true);
    step(1500);
    expectNothingLeft();
}

TEST_F(DialogFlow, ADialogThatBreaksOrGoesAtAnyStepLetsTheNextOneOpen) {
    using Act = std::function<void(TesselBaseDialog&)>;
    const Act acts[] = {fail, [](auto& dialog) { DialogManager::hideDialog(&dialog); },
                        [](auto& dialog) { DialogManager::hideDialog(&dialog, true); },
                        [](auto& dialog) { dialog.dispose(); }};
    for (int at = int(Step::Data); at <= int(Step::Dispose); ++at) {
        for (const Act& act : acts) {
            for (const bool animated : {true, false}) {
                SCOPED_TRACE(concat("step ", at, ", act ", &act - acts, ", animated ", animated));
                DialogManager::showDialog(A({.at = Step(at), .act = act, .animated = animated}));
                DialogManager::showDialog(B);
                // A is among the names if it is still there after the first wait. Either way both
                // dialogs are disposed exactly once.
                EXPECT_THAT(closeAll(), testing::AnyOf("B", "AB"));
                expectNothingLeft();
                EXPECT_THAT(takeEvents(), Contains("disposed").Times(2));
                takeUncaught();
            }
        }
    }
}

TEST_F(DialogFlow, ADialogThatCannotBeMadeOrHasNoLayoutIsSkipped) {
    // These replace the rows of C and D. The first maker needs its return type written out, since
    // a body that just throws would return void.
    DialogManager::addRows(
        {{C, []() -> Ref<TesselBaseDialog> { throw Error("broken"); }}, {D, [] { return nullptr; }}});
    for (const DialogRequest& request : std::vector<DialogRequest>{A({.node = "Missing"}), C, D, B({.node = "Empty"})})
        DialogManager::showDialog(request);
    step(1500);
    EXPECT_EQ(DialogManager::currentDialog()->scale(), 1) << "what has no size is not fitted";
    EXPECT_EQ(closeAll(), "B");
    expectNothingLeft();
}

TEST_F(DialogFlow, ADialogThatHasGoneDoesNothingToItsSuccessor) {
    DialogManager::showDialog(A);
    // Keeps the dialog alive after its forced end, so that the late calls below have an object to
    // work on.
    const Ref<TesselBaseDialog> old = DialogManager::currentDialog();
    DialogManager::hideDialog(old, true);
    TesselBaseDialog& successor = open(A);
    takeEvents();

    old->hide();
    old->dispose();
    DialogManager::hideDialog(old, true);
    step(1500);
    EXPECT_EQ(DialogManager::find(A), &successor);
    EXPECT_TRUE(DialogManager::container().isSheetShown());
    EXPECT_THAT(takeEvents(), IsEmpty());
}

TEST_F(DialogFlow, ACachedDialogOpensAgainAsItIs) {
    TesselBaseDialog& first = open(A({.at = Step::Data, .act = [](auto& dialog) { dialog.dialogCached = true; }}));
    closeAll();
    DialogManager::showDialog(A);
    // A cached dialog has nothing to load, so the same object starts its slide at once.
    EXPECT_EQ(DialogManager::currentDialog(), &first);
    EXPECT_TRUE(DialogManager::container().isSliding());
    EXPECT_EQ(closeAll(), "A");

    first.hide(); // a late answer closes it once more
    DialogManager::showDialog(A);
    // After the extra hide the request does not open at once, but it is not lost: closeAll still
    // meets A.
    EXPECT_FALSE(DialogManager::isDialogs());
    EXPECT_EQ(closeAll(), "A");
    // The cached probe is still alive, so expectNothingLeft would fail here on its counter.
    EXPECT_FALSE(DialogManager::container().isSheetShown());
}

TEST_F(DialogFlow, ADialogBorrowsTheGlobalRegistryWhenThatHasItsAtlas) {
    AssetManagerZip& global = TesselAssets::instance().getAssets();
    global.addObject("Probes", parseJson(LAYOUT));
    global.addTextureAtlas("Probes", make<Atlas>(makeTexture(1, 1, 0), parseXml("<TextureAtlas/>")));
    DialogManager::showDialog(A);
    // With layout and atlas at hand there is nothing to wait for: the dialog is built within
    // showDialog. Its end must leave the borrowed atlas in place.
    EXPECT_TRUE(DialogManager::currentDialog()->isConstructed());
    closeAll();
    EXPECT_TRUE(global.getTextureAtlas("Probes"));
}

TEST_F(DialogFlow, TheySoundWhenOpenedAfterTheFirstLevelAndWhenAskedToHide) {
    std::vector<std::string> sounds;
    TesselAssets::instance();
    SoundManager::loadPreferences();
    SoundManager::setSource([&](const std::string& name) -> Ref<Sound> { return sounds.push_back(name), nullptr; });
    for (const DialogContainer::PlayerFacts& facts :
         {DialogContainer::PlayerFacts(), {.level = 2, .mirelLevel = 1}, {.level = 1, .mirelLevel = 2}}) {
        DialogContainer::setPlayerFacts([facts] { return facts; });
        open(A).hide();
        closeAll();
    }
    // Five sounds for three rounds: with the default facts just the hide is heard, while a 2 in
    // either level field brings the opening sound as well.
    EXPECT_THAT(std::exchange(sounds, {}),
                ElementsAre("window_hide", "window_show", "window_hide", "window_show", "window_hide"));

    DialogManager::showDialog(A);
    step(300);
    // The sound goes with the asking: it is heard although the running slide keeps the dialog
    // open.
    DialogManager::currentDialog()->hide();
    step(1000);
    EXPECT_TRUE(DialogManager::currentDialog()->dialogActive) << "what is sliding in cannot be closed";
    EXPECT_THAT(sounds, ElementsAre("window_show", "window_hide"));
}

// Gives 0 to count - 1 as long as random() stays below 1: 0.99 * 4 is 3.96, cut to 3. Results are
// used as array indexes, so count itself must not come out.
int pick(int count) {
    return toInt32(game::random() * count);
}

void actAtRandom(int depth);

DialogRequest anyRequest(int depth) {
    // The depth is captured by value, as the act runs after this function has returned. A request
    // made at depth 0 acts at depth 1, one made there at depth 2, and requests from depth 2 get
    // Step::None, so the chain ends.
    const auto act = [depth](TesselBaseDialog& dialog) { pick(6) == 0 ? fail(dialog) : actAtRandom(depth + 1); };
    return std::array{A, B, C, D}[pick(4)]({.at = depth < 2 ? Step(pick(int(Step::Dispose) + 1)) : Step::None,
                                            .act = act,
                                            .node = pick(10) == 0 ? "Missing" : "Box",
                                            .modal = pick(4) != 0,
                                            .animated = pick(4) != 0});
}

void actAtRandom(int depth) {
    if (depth > 3)
        return;
    TesselBaseDialog* dialog = DialogManager::currentDialog();
    const std::function<void()> acts[] = {
        [&] { DialogManager::showDialog(anyRequest(depth)); },
        [&] {
            DialogManager::showDialog(anyRequest(depth), {pick(2) == 0, pick(3), pick(2) == 0});
        },
        [&] { DialogManager::hideDialog(dialog, pick(2) == 0); },
        [&] { pick(4) == 0 ? DialogManager::clearQueue(pick(3) - 1) : DialogManager::changeScreen(1 + pick(2)); },
        [&] { DialogManager::hideDialog(dialog); },
        [&] { depth == 0 ? DialogManager::hideCurrentDialogs(pick(2) == 0) : void(); },
    };
    acts[pick(std::size(acts))]();
}

TEST_F(DialogFlow, TenThousandRandomStepsLeaveNoSheetSpinnerOrLockBehind) {
    Log::setEnabled(false);
    // 200 rounds of 50 steps make the ten thousand. Time left over from one step runs into the
    // next, so acts also fall into the middle of slides.
    for (int round = 0; round < 200 && !HasFailure(); ++round) {
        SCOPED_TRACE(round);
        for (int steps = 0; steps < 50; ++steps) {
            actAtRandom(0);
            step(std::array{0, 1, 17, 120, 510}[pick(5)]);
        }
        closeAll();
        EXPECT_TRUE(DialogManager::isQueueEmpty());
        expectNothingLeft();
        for (const std::string& message : takeUncaught())
            EXPECT_EQ(message, "broken");
    }
    // Proof that the random acts really opened dialogs and the checks above were not passed by an
    // idle run.
    EXPECT_GT(DialogManager::container().getDialogShowCount(A), 50);
}

} // namespace
