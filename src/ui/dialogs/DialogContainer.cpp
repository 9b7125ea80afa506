/*
 * Puts a dialog on its screen's layer, moves it in, and later moves it out and reports that it has
 * gone. Showing ends in completeShow and hiding in completeHide, either after a slide or at once.
 * The list of slides doubles as a lock: while it has an entry, a hide that isn't forced is
 * ignored. The hooks and events called on the way can close or release the dialog, so the steps
 * hold references and check its state again.
 */
#include "ui/dialogs/DialogContainer.h"

#include "core/events/ApplicationEvents.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "engine/base/RunState.h"
#include "engine/display/Quad.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <algorithm>

namespace game {
namespace {

constexpr char SLIDE_CURVE[] = "easeInOutBack";
constexpr Color SHEET_COLOR = 0x060E2D;
constexpr double SHEET_ALPHA = 0.5;

struct Player {
    // Until a provider is set, both levels read 1, so dialogs open silently.
    std::function<DialogContainer::PlayerFacts()> facts = [] { return DialogContainer::PlayerFacts(); };
};

bool slides(const TesselBaseDialog& dialog) {
    return dialog.isAnimated() && !dialog.mode().isCreateBySkeleton;
}

void announce(const char* event, const TesselBaseDialog& dialog) {
    DialogManager::instance().dispatch(ApplicationEvents(event, DialogShown{dialog.isModal()}));
}

} // namespace

void DialogContainer::setPlayerFacts(std::function<PlayerFacts()> facts) {
    runState<Player>().facts = std::move(facts);
}

void DialogContainer::made() {
    _modalBackground->setName("modalBackground");
    _modalBackground->setVisible(false);
    add(_dialogsContainer);
}

Sprite& DialogContainer::layerOf(int screen) {
    // Missing layers are made up to the index: asking for screen 2 first makes layers 0, 1 and 2.
    // A negative screen uses layer 0.
    const size_t index = std::max(screen, 0);
    while (_layers.size() <= index)
        _dialogsContainer->add(_layers.emplace_back(make<Sprite>()));
    return *_layers[index];
}

// Showing

void DialogContainer::showDialog(TesselBaseDialog& dialog, int screen) {
    const Ref<TesselBaseDialog> held = &dialog;
    _modalBackground->removeFromParent();
    Sprite& layer = layerOf(screen);
    layer.add(&dialog);
    _shown.push_back(&dialog);
    DimensionManager::addEventListener(DimensionManager::RESIZE, this, &DialogContainer::updateModal);

    // Touches stay off until completeShow, so a dialog can't be pressed while it moves.
    dialog.setTouchable(false);
    dialog.setVisible(true);
    if (dialog.isModal())
        showSheetUnder(layer);
    dialog.onShow();
    // onShow may already have closed the dialog. Going on would announce it and slide it back in.
    if (dialog.released() || isHiding(dialog))
        return;
    // This entry has no tween yet. It makes isSliding() true while the show is announced, so a
    // listener can't start an unforced hide halfway; slide() or completeShow() removes it.
    _slides.push_back({&dialog});

    const PlayerFacts player = runState<Player>().facts();
    Log::add("[DIALOG_CONTAINER]::show - ", dialog, player.comicShown, player.level);
    if (player.level > 1 || player.mirelLevel > 1)
        SoundManager::playSound(MSound::WINDOW_SHOW);
    announce(ApplicationEvents::DIALOG_SHOW, dialog);
    if (dialog.released()) // by one who listened
        return;
    slides(dialog) ? slideIn(dialog) : completeShow(dialog);
}

void DialogContainer::slideIn(TesselBaseDialog& dialog) {
    dialog.setY(std::max(dialog.y(), 0.0));
    const double width = dialog.width();
    // A dialog 400 wide on a stage of 1000 stops at (1000 - 400) / 2 = 300, having started at
    // -400. A resized one returns to its own x, which must therefore be read before setX
    // overwrites it.
    const int target = toInt32(dialog.isResized ? dialog.x() : (DimensionManager::W() - width) * 0.5);
    dialog.setX(-width);
    Log::add("show", dialog.name(), "to", target, "size", width, "x", dialog.height(), "scale", dialog.scale(),
             "screen", DimensionManager::W(), "x", DimensionManager::H());
    slide(dialog, target, &DialogContainer::completeShow);
}

void DialogContainer::completeShow(TesselBaseDialog& dialog) {
    // The lock goes first, so that onShowComplete can already close the dialog.
    stopSlide(dialog);
    if (dialog.released())
        return;
    dialog.setTouchable(true);
    dialog.dialogActive = true;
    dialog.onShowComplete();
    Log::add("[DIALOG_CONTAINER] show dialog animation-complete", dialog);
    ++_dialogShowCount[dialog.id().name];
}

int DialogContainer::getDialogShowCount(DialogId id) const {
    const auto counted = _dialogShowCount.find(id.name);
    return counted == _dialogShowCount.end() ? 0 : counted->second;
}

// Hiding

void DialogContainer::hideDialog(TesselBaseDialog& dialog, bool force) {
    // A dialog that is hiding but has no slide is inside its own hide steps. Even a forced second
    // call is ignored then, or its hooks would re-enter completeHide.
    const bool completing =
        isHiding(dialog) && std::ranges::none_of(_slides, [&](const Slide& slide) { return slide.dialog == &dialog; });
    if (completing || (isSliding() && !force))
        return;
    const Ref<TesselBaseDialog> held = &dialog;
    DimensionManager::removeEventListener(DimensionManager::RESIZE, this, &DialogContainer::updateModal);
    Log::add("[DIALOG_CONTAINER] HIDE dialog:", dialog);
    stopSlide(dialog);
    _hiding.push_back(&dialog);
    dialog.emit(START_HIDING);
    dialog.dialogActive = false;
    dialog.setTouchable(false); // else a quick second tap would act on a dialog that has had its answer

    if (force || !slides(dialog))
        completeHide(dialog);
    else
        slide(dialog, DimensionManager::W() + dialog.width(), &DialogContainer::completeHide);
    // For a dialog that slides, this is sent as the slide begins; otherwise completeHide has
    // already run.
    announce(ApplicationEvents::DIALOG_HIDE, dialog);
}

void DialogContainer::completeHide(TesselBaseDialog& dialog) {
    const Ref<TesselBaseDialog> held = &dialog;
    // This needs the dialog's parent, so it comes before the removal below.
    lowerSheetFrom(dialog);
    Log::add("[DialogContainer] hide dialog animation-complete", dialog);
    stopSlide(dialog);
    std::erase(_shown, held);
    if (!dialog.dialogCached) {
        Log::add("[DialogContainer] - remove dialog from parent");
        dialog.removeFromParent();
    }
    try {
        if (!dialog.released())
            dialog.onHideComplete();
    } catch (const std::exception& error) {
        Log::e(DialogManager::LOG_CH, "Error Hide Dialog", error);
        // The qualified call runs the base class's disposal, not an override, after the dialog's
        // own hook has thrown.
        dialog.TesselBaseDialog::dispose();
    }
    // The mark stays through onHideComplete, so a disposal in there isn't taken for a dialog
    // nobody has hidden. It goes before the event, so listeners may show the dialog again.
    std::erase(_hiding, held);
    emit(HIDE_COMPLETE, held);
    // While the next dialog loads, the screen stays dark.
    if (!DialogManager::isDialogs())
        fadeSheet();
}

bool DialogContainer::isHiding(const TesselBaseDialog& dialog) const {
    return std::ranges::count(_hiding, &dialog, &Ref<TesselBaseDialog>::get) > 0;
}

// The slides

void DialogContainer::slide(TesselBaseDialog& dialog, double x, void (DialogContainer::*complete)(TesselBaseDialog&)) {
    stopSlide(dialog);
    const Ref<Tween> motion = tween(&dialog, SLIDE_TIME, SLIDE_CURVE);
    // The callback holds a reference, so the dialog outlives its slide whoever else lets go of it.
    motion->to("x", x)->owner(this)->onDone([this, complete, held = Ref(&dialog)] { (this->*complete)(*held); });
    _slides.push_back({&dialog, motion});
}

void DialogContainer::stopSlide(const TesselBaseDialog& dialog) {
    std::erase_if(_slides, [&](const Slide& slide) {
        if (slide.dialog == &dialog && slide.tween)
            slide.tween->stop();
        return slide.dialog == &dialog;
    });
}

// The sheet

void DialogContainer::showSheetUnder(Sprite& layer) {
    // A fade still running would hide the sheet under the new dialog when it finished.
    scheduler().removeTweens(_modalBackground);
    _modalBackground->setAlpha(1);
    updateModal();
    _dialogsContainer->addAt(_modalBackground, _dialogsContainer->indexOf(&layer));
}

void DialogContainer::lowerSheetFrom(const TesselBaseDialog& dialog) {
    // The sheet moves only if another dialog remains. With the sheet at 2 and the layer at 3, it
    // goes to 3 - 2 = 1, beneath the layer before; a layer at 1 would give -1, which becomes 0.
    if (_modalBackground->parent() &&
        std::ranges::any_of(_shown, [&](const TesselBaseDialog* other) { return other != &dialog; }))
        _dialogsContainer->setIndex(_modalBackground, std::max(_dialogsContainer->indexOf(dialog.parent()) - 2, 0));
}

void DialogContainer::fadeSheet() {
    if (!isSheetShown())
        return;
    scheduler().removeTweens(_modalBackground);
    tween(_modalBackground, FADE_TIME)->to("alpha", 0)->owner(this)->onDone([this] {
        _modalBackground->setVisible(false);
        // The alpha is restored while the sheet is invisible, ready for its next use.
        _modalBackground->setAlpha(1);
    });
}

void DialogContainer::updateModal() {
    // The quad is rebuilt to the present stage size, since this also answers each resize.
    _modalBackground->removeAll(true);
    _modalBackground->add(make<Quad>(DimensionManager::W_S(), DimensionManager::H_S(), SHEET_COLOR, SHEET_ALPHA));
    _modalBackground->setVisible(true);
}

bool DialogContainer::isSheetShown() const {
    return _modalBackground->parent() && _modalBackground->visible();
}

} // namespace game
