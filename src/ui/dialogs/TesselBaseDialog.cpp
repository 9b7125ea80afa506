/*
 * Carries one dialog object through loading, building, showing and disposal. load() either finds
 * the atlas in the shared assets and goes straight on, or starts a pack load whose callback enters
 * onLoadComplete(); continueConstruct() then builds the view. A failed build ends in
 * failConstruct() and a finished slide out in onHideComplete(), and both lead to dispose(). The
 * flags for released, disposing, rotation and spinner let these paths overlap, since a dialog can
 * be hidden during its load or disposed by a listener in mid-step.
 */
#include "ui/dialogs/TesselBaseDialog.h"

#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Error.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/BackLoading.h"

namespace game {
namespace {

constexpr double SPINNER_ROLL_TIME = 1.5;
constexpr double SPINNER_BACK_ALPHA = 0.1;

} // namespace

std::string TesselBaseDialog::oriented(std::string_view name) {
    return concat(name, DimensionManager::isPortrait() ? "V" : "H");
}

TesselBaseDialog::TesselBaseDialog() : TesselBaseDialog(Setup{.modal = false}) {}

TesselBaseDialog::TesselBaseDialog(Setup setup)
    : GUIView(nullptr, std::move(setup.pack)), _atlasNameDialog(std::move(setup.node)),
      _someAssets(std::move(setup.someAssets)), _isModal(setup.modal), _isAnimated(setup.animated),
      _madeInPortrait(DimensionManager::isPortrait()) {}

// The class name is read here because typeid inside a base constructor would give the base, not
// the subclass. Without a pack, PopupShop becomes the view "PopupShopV" in portrait.
void TesselBaseDialog::made() {
    GUIView::made();
    const std::string ownName = ObjectUtil::treatClassName(typeid(*this));
    _isPopup = ownName.starts_with("Popup");
    if (_viewClassName.empty())
        _viewClassName = oriented(ownName);
    if (_isModal)
        setModal(true);
    DimensionManager::disableRotationStack();
    _holdsRotation = true;
}

// Opening

void TesselBaseDialog::setData(DialogRequest request) {
    _request = std::move(request);
    onData();
}

void TesselBaseDialog::load() {
    Log::add("::loadAssets - " + viewClassName());
    if (TesselAssets::instance().getAtlas(viewClassName()))
        _assetManager = &TesselAssets::instance().getAssets();
    if (_assetManager)
        return onLoadComplete();

    if (_isPopup) {
        _holdsSpinner = true;
        BackLoading::addSpinner(SPINNER_ROLL_TIME, SPINNER_BACK_ALPHA,
                                "[TesselBaseDialog]::loadAssets - Load Start - " + viewClassName());
    }
    std::vector<std::string> packs{viewClassName()};
    if (!_atlasNameDialog.empty())
        packs.push_back(DialogPacks::ELEMENTS);
    packs.insert(packs.end(), _someAssets.begin(), _someAssets.end());
    // Wrapped because an override of onLoadComplete() can throw before continueConstruct() sets up
    // its own attempt().
    const auto onLoaded = [this] { attempt([this] { onLoadComplete(); }); };
    _assetManager = TesselAssets::loadNewAssets(packs, onLoaded, this);
}

void TesselBaseDialog::onLoadComplete() {
    if (_released)
        return;
    // Listeners and build steps below may drop the last outside reference, so this one keeps the
    // object alive until the return.
    const Ref<TesselBaseDialog> held = this;
    giveBackRotation();
    // The next dialog may begin to load inside this one's build, and its spinner must stay.
    if (_isPopup) {
        // Cleared before the build, so that a dispose() during it does not remove a spinner that
        // by then belongs to another dialog.
        _holdsSpinner = false;
        BackLoading::removeSpinner();
    }
    // hide() came while the packs were loading: nothing is built and neither outcome event is
    // sent.
    if (_disposing)
        return Log::i(LOG_CH, "Loaded Assets For Cancelled Dialog");
    continueConstruct();
}

void TesselBaseDialog::continueConstruct() {
    Log::i(LOG_CH, "::continueConstruct - atlasNameDialog =", _atlasNameDialog);
    attempt([this] {
        if (!construct(_atlasNameDialog))
            failConstruct();
    });
}

/// A step of the build that throws gives the dialog up.
void TesselBaseDialog::attempt(const std::function<void()>& step) {
    const Ref<TesselBaseDialog> held = this;
    try {
        step();
    } catch (const std::exception& error) {
        // Only an engine Error carries an id; other exceptions are reported with 0.
        const auto* coded = dynamic_cast<const Error*>(&error);
        Log::e("[TesselBaseDialog]::continueConstruct - Construct error", *this);
        Autolog::sendLogToServer(concat("error_constuct_", viewClassName(), "_", coded ? coded->id() : 0), error);
        failConstruct();
    }
}

// The event goes out before the disposal, while the dialog is still intact. A listener may dispose
// it itself, hence the check.
void TesselBaseDialog::failConstruct() {
    dispatch(ApplicationEvents(ApplicationEvents::DIALOG_CONSTRUCT_ERROR));
    if (!_released)
        dispose();
}

void TesselBaseDialog::onConstructComplete() {
    if (_released)
        return;
    Log::add("[TesselBaseDialog]::onConstructComplete");
    const Ref<TesselBaseDialog> held = this;
    onResized();
    dispatch(ApplicationEvents(ApplicationEvents::DIALOG_INIT_COMPLETE));
    EventManager::dispatch(ApplicationEvents(ApplicationEvents::DIALOG_INIT_COMPLETE));
    // Set last, so listeners of both events still see isConstructed() as false; it stays false if
    // one of them disposed the dialog.
    _isConstructed = !_released;
}

void TesselBaseDialog::onResized() {
    addLogs();
    // The smaller ratio wins so that both sides fit: 1200 x 500 in an area of 600 x 400 gives 0.5
    // and 0.8, and the scale is multiplied by 0.5. An empty size skips the division.
    if (width() > 0 && height() > 0)
        setScale(scale() * std::min(DimensionManager::W_S() / width(), DimensionManager::H_S() / height()));
    setPosition((DimensionManager::W() - width()) * 0.5, (DimensionManager::H() - height()) * 0.5);
    addLogs();
    onUpdatePosition();
}

void TesselBaseDialog::addLogs() const {
    Log::i(LOG_CH, "screen", DimensionManager::W(), "x", DimensionManager::H(), "dialog", width(), "x", height(),
           "scale", scale());
}

void TesselBaseDialog::onShow() {
    BackLoading::removeSpinner();
    reinit();
}

void TesselBaseDialog::onShowComplete() {
    _showComplete = true;
    onUpdatePosition();
}

// Closing

void TesselBaseDialog::onCloseCallback() {
    if (tutorialState().onScreen || _released)
        return;
    SoundManager::playSound(MSound::WINDOW_HIDE);
    hide();
}

void TesselBaseDialog::hide() {
    if (_released)
        return;
    const Ref<TesselBaseDialog> held = this;
    // Set before the manager is told, because a dispose() inside that call clears it again;
    // setting it afterwards would leave a disposed dialog marked as closing.
    _disposing = true;
    SoundManager::playSound(MSound::WINDOW_HIDE);
    DialogManager::hideDialog(this);
    onHide();
}

void TesselBaseDialog::onHideComplete() {
    dispose();
}

void TesselBaseDialog::dispose() {
    Log::add("[TesselBaseDialog]::dispose - " + viewClassName());
    _disposing = false;
    // A cached dialog keeps its nodes and assets, is not marked released and announces nothing.
    if (dialogCached)
        return Log::i("[TesselBaseDialog]::dispose - dialogCached " + viewClassName());

    const Ref<TesselBaseDialog> held = this;
    keepForTurn();
    // The flag flips before onDispose() runs, so a nested or repeated dispose() skips this block.
    if (!std::exchange(_released, true)) {
        giveBackRotation();
        giveBackSpinner();
        guarded([this] { onDispose(); });
    }
    setVisible(isFlip());
    _someAssets.clear();
    loadComplete = _isConstructed = dialogActive = false;

    const Ref<AssetManagerZip> assets = _assetManager;
    GUIView::dispose();
    // Purges only a manager of its own; the shared one serves other views too.
    if (assets && assets != &TesselAssets::instance().getAssets())
        assets->purge();

    // Muting lasts for one disposal and does not count as announced. After setSendDispatch(false)
    // the first dispose() is silent, a second one sends the event, and a third is silent again.
    if (std::exchange(_sendDispatch, true) && !std::exchange(_announced, true))
        EventManager::dispatch(ApplicationEvents(ApplicationEvents::DIALOG_DISPOSE_COMPLETE));
}

// Pairs with the disable in made(). Load completion and disposal both call it, and the flag lets
// only the first through.
void TesselBaseDialog::giveBackRotation() {
    if (std::exchange(_holdsRotation, false))
        DimensionManager::enableRotationStack();
}

void TesselBaseDialog::giveBackSpinner() {
    if (std::exchange(_holdsSpinner, false))
        BackLoading::removeSpinner();
}

// What it is

std::string TesselBaseDialog::className() const {
    const std::string& name = viewClassName();
    return name.ends_with('H') || name.ends_with('V') ? name.substr(0, name.size() - 1) : name;
}

std::string TesselBaseDialog::toString() const {
    if (_representation.empty())
        _representation = concat("[Dialog ", ObjectUtil::treatClassName(typeid(*this)), ">", viewClassName(), "]");
    return _representation;
}

void TesselBaseDialog::setModal(bool modal) {
    Log::i("[TesselBaseDialog]::setModal - " + _viewClassName);
    _isModal = modal;
}

bool TesselBaseDialog::isFlip() const {
    return DimensionManager::isPortrait() != _madeInPortrait;
}

} // namespace game
