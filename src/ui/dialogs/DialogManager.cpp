/*
 * Decides which dialog opens now and which waits, with a queue for each screen. A request goes
 * through offer, which drops it, queues it or has it opened; opening fetches or creates the
 * dialog, gives it its data, loads it if needed and hands it to the container. When the container
 * reports a dialog hidden, the dialog leaves the visible list and the current screen's queue is
 * checked again. Failures take the same road out, so that one broken dialog doesn't block those
 * waiting. Listeners and dialogs can call back in at nearly every step, which is why state is
 * updated before they are told.
 */
#include "ui/dialogs/DialogManager.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/input/Input.h"
#include "state/AppState.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <algorithm>
#include <deque>
#include <map>

namespace game {
namespace {

using Queue = std::deque<DialogRequest>;

/// The manager's state, and its steps. They re-enter one another: a closing runs the queue check once from the
/// dialog's disposal, while that still counts as visible, and again when it has left.
class Manager : public Dispatcher {
public:
    // Opened means that opening was attempted, not that it succeeded. Restricted is kept apart
    // from Dropped because the queue check goes on to the next request after it.
    enum class Outcome { Opened, Queued, Dropped, Restricted };

    Outcome offer(const DialogRequest& request, DialogTurn turn);
    void checkDialogQueue();
    // A screen without a queue gets an empty one here, so the reference is valid for any screen
    // number.
    Queue& queueOf(int screen) { return queues[screen == DialogManager::CURRENT_SCREEN ? currentScreen : screen]; }
    const DialogRow* rowOf(DialogId id) const;

    Ref<DialogContainer> container;
    // rowOf returns pointers into this vector, so they don't survive a call of addRows.
    std::vector<DialogRow> rows;
    int currentScreen = 0;
    std::map<int, Queue> queues;
    std::map<int, std::vector<DialogId>> restrictions;
    // A dialog is in here from before it gets its data until its hide is reported, so loading and
    // departing ones count as well. The last is the current one.
    std::vector<Ref<TesselBaseDialog>> visibleDialogs;
    // The keys are views, so the text of an id's name must outlive its entry. Dialogs enter when
    // their hide completes, and may have been released by the time they are looked up.
    std::map<std::string_view, Ref<TesselBaseDialog>> cachedDialogs;

protected:
    void made() override;

private:
    void queueDialog(const DialogRequest& request, DialogTurn turn);
    void doShowDialog(const DialogRequest& request);
    Ref<TesselBaseDialog> obtain(DialogId id);
    void loadDialog(TesselBaseDialog& dialog);
    void onLoadDone(Event& event);
    void onLoadFail(Event& event);
    void stopListening(TesselBaseDialog& dialog);
    void openDialog(TesselBaseDialog& dialog);
    void errorOpenDialog(TesselBaseDialog* dialog, const Error& error, const std::string& tag = {});
    void onDisposeComplete();
    void onHideComplete(Event& event);
    bool isOnStack(const TesselBaseDialog& dialog) const;
};

Manager& manager() {
    return runState<Manager>();
}

Error prefixed(std::string_view prefix, const std::exception& error) {
    return Error(concat(prefix, " ", error.what()));
}

void Manager::made() {
    container = make<DialogContainer>();
    container->on(DialogContainer::HIDE_COMPLETE, this, &Manager::onHideComplete);
    EventManager::add(ApplicationEvents::DIALOG_DISPOSE_COMPLETE, this, &Manager::onDisposeComplete);
}

const DialogRow* Manager::rowOf(DialogId id) const {
    const auto row = std::ranges::find(rows, id, &DialogRow::id);
    return row == rows.end() ? nullptr : &*row;
}

bool Manager::isOnStack(const TesselBaseDialog& dialog) const {
    return std::ranges::count(visibleDialogs, &dialog, &Ref<TesselBaseDialog>::get) > 0;
}

// Taking turns

Manager::Outcome Manager::offer(const DialogRequest& request, DialogTurn turn) {
    const DialogId id = request.id;
    Log::i(DialogManager::LOG_CH, "Show Dialog Start", id, "Screen", turn.screen);
    // The placeholder is resolved once, so the checks below compare real screen numbers.
    if (turn.screen == DialogManager::CURRENT_SCREEN)
        turn.screen = currentScreen;
    if (!rowOf(id)) {
        Log::w(DialogManager::LOG_CH, "Abort Show Dialog Class Is", id);
        return Outcome::Dropped;
    }
    if (!appState().langReady) {
        Log::w(DialogManager::LOG_CH, "Language not ready");
        return Outcome::Dropped;
    }
    // Restrictions are tested when a request is offered, also one coming from a queue. A dialog
    // already open isn't affected.
    if (std::ranges::count(restrictions[turn.screen], id) > 0) {
        Log::w(DialogManager::LOG_CH, "Abort Show Dialog Restricted On Screen", id, currentScreen);
        return Outcome::Restricted;
    }

    Log::i(DialogManager::LOG_CH, "Show Perform", id, "Visible Dialogs", visibleDialogs.size());
    if (turn.checkVisible && DialogManager::isVisible(id)) {
        if (!turn.makeFirst) {
            Log::i(DialogManager::LOG_CH, "Deny Show Dialog Already Visible At Level", id);
            return Outcome::Dropped;
        }
        Log::i(DialogManager::LOG_CH, "Make First In Queue Already Visible Denied Dialog", id);
        // Older requests for the same dialog give way to this one. With A visible and A, B, A
        // waiting, a new A that goes first leaves A, B.
        std::erase_if(queueOf(turn.screen), [id](const DialogRequest& waiting) { return waiting.id == id; });
    } else if (!visibleDialogs.empty()) {
        Log::i(DialogManager::LOG_CH, "Another Dialog Visible", visibleDialogs.front(), "Queued", id, "Screen",
               turn.screen);
    } else if (turn.screen != currentScreen) {
        Log::i(DialogManager::LOG_CH, "Current Screen", currentScreen, "Not Target Screen", turn.screen, "Queued", id);
    } else {
        // Reached only with nothing visible and the target screen current, so dialogs open one at
        // a time.
        doShowDialog(request);
        return Outcome::Opened;
    }
    queueDialog(request, turn);
    return Outcome::Queued;
}

void Manager::queueDialog(const DialogRequest& request, DialogTurn turn) {
    Queue& queue = queueOf(turn.screen);
    turn.makeFirst ? queue.push_front(request) : queue.push_back(request);
    Log::i(DialogManager::LOG_CH, "Dialog Queue Updated Screen", turn.screen, queue);
}

void Manager::checkDialogQueue() {
    Queue& queue = queueOf(currentScreen);
    Log::i(DialogManager::LOG_CH, "Check Dialog Queue Start Size", queue.size());
    if (queue.empty()) {
        Log::i(DialogManager::LOG_CH, "No Dialogs Left In Stack");
        // This tells that nothing waits, not that nothing is open: during a disposal the closing
        // dialog still counts as visible.
        return emit(DialogManager::STACK_DIALOGS_FINISHED);
    }
    // The request is copied and removed before it is offered, because opening it can re-enter this
    // check, which must then find the next one at the head.
    const DialogRequest head = queue.front();
    queue.pop_front();
    // One that has to wait again keeps its place at the head; one of the class that is still visible is lost.
    const Outcome outcome = offer(head, {.makeFirst = !DialogManager::isVisible(head.id)});
    // A restricted request is already off the queue and won't return. With A restricted and B
    // behind it, the second pass offers B. If a dialog is visible, the pass after its hide does
    // this instead.
    if (outcome == Outcome::Restricted && visibleDialogs.empty())
        checkDialogQueue();
}

// Opening

void Manager::doShowDialog(const DialogRequest& request) {
    Log::i(DialogManager::LOG_CH, "Perform Show Dialog", request.id, "Params", request.data);
    const Ref<TesselBaseDialog> dialog = obtain(request.id);
    if (!dialog)
        return;
    if (dialog->disposing()) {
        Log::i(DialogManager::LOG_CH, "Prevent Show Dialog Currently Awaiting Dispose", request.id);
        // It goes to the head to keep its turn. The event that ends the disposal runs the queue
        // check, which offers it again.
        return queueDialog(request, {.makeFirst = true});
    }

    // It counts before it gets its data, because it may answer that by closing or by asking for another dialog.
    visibleDialogs.push_back(dialog);
    // A finger that is already down would press its button from behind the sheet.
    if (dialog->isModal())
        input().interruptTouches();
    try {
        dialog->setData(request);
    } catch (const std::exception& error) {
        return errorOpenDialog(dialog, prefixed("Error Set Dialog Data", error), concat("error_create_", request.id));
    }
    // The stack is asked twice, as setData may have closed the dialog, and so may a listener of
    // this event. Without the second test a closed dialog would be loaded.
    if (isOnStack(*dialog))
        emit(DialogManager::FIRST_DIALOG_SHOW);
    if (!isOnStack(*dialog))
        return;
    if (!dialog->loadComplete)
        return loadDialog(*dialog);
    Log::i(DialogManager::LOG_CH, "Dialog Ready Show Immediate", request.id);
    openDialog(*dialog);
}

/// None when it failed, and the queue has gone on.
Ref<TesselBaseDialog> Manager::obtain(DialogId id) {
    // A living dialog from the cache is used again, with its state; only otherwise is the row
    // asked to create one.
    if (TesselBaseDialog* cached = DialogManager::find(id))
        return cached;
    std::optional<Error> failure;
    try {
        if (Ref<TesselBaseDialog> dialog = rowOf(id)->create())
            return dialog;
        failure = Error("Error Dialog Instance Is Null");
    } catch (const std::exception& error) {
        failure = prefixed("Error Get Dialog Instance", error);
    }
    // With no dialog to hide, this runs the queue check straight away, so another dialog may be
    // open before the caller gets its null.
    errorOpenDialog(nullptr, *failure, concat("error_create_", id));
    return nullptr;
}

void Manager::loadDialog(TesselBaseDialog& dialog) {
    Log::i(DialogManager::LOG_CH, "Dialog Load Start", dialog);
    // A cached dialog that is built already has nothing to load.
    if (dialog.isConstructed() && dialog.dialogCached)
        return openDialog(dialog);
    // Both listeners are set before the load starts, so that a result arriving within the call
    // isn't missed.
    dialog.on(ApplicationEvents::DIALOG_INIT_COMPLETE, this, &Manager::onLoadDone);
    dialog.on(ApplicationEvents::DIALOG_CONSTRUCT_ERROR, this, &Manager::onLoadFail);
    try {
        dialog.load();
    } catch (const std::exception& error) {
        stopListening(dialog);
        errorOpenDialog(&dialog, prefixed("Error Start Load Dialog", error), concat("error_load_", dialog.id()));
    }
}

void Manager::onLoadDone(Event& event) {
    Log::i(DialogManager::LOG_CH, "Dialog Load Complete", event);
    auto& dialog = static_cast<TesselBaseDialog&>(*event.target);
    stopListening(dialog);
    openDialog(dialog);
}

void Manager::onLoadFail(Event& event) {
    Log::e(DialogManager::LOG_CH, "Error Load Dialog Fail", event);
    auto& dialog = static_cast<TesselBaseDialog&>(*event.target);
    stopListening(dialog);
    errorOpenDialog(&dialog, Error("Dialog Load Fail"));
}

void Manager::stopListening(TesselBaseDialog& dialog) {
    dialog.off(ApplicationEvents::DIALOG_INIT_COMPLETE, this, &Manager::onLoadDone);
    dialog.off(ApplicationEvents::DIALOG_CONSTRUCT_ERROR, this, &Manager::onLoadFail);
}

void Manager::openDialog(TesselBaseDialog& dialog) {
    // It may have closed itself while it was built.
    if (container->isHiding(dialog) || !isOnStack(dialog))
        return;
    // The dialog is on the stack by now, so an exception from its hooks or from a listener has to
    // lead to a hide, or it would block the queue.
    try {
        container->showDialog(dialog, currentScreen);
    } catch (const std::exception& error) {
        errorOpenDialog(&dialog, prefixed("Error Open Dialog", error), concat("Error Open Dialog", dialog.id()));
    }
}

void Manager::errorOpenDialog(TesselBaseDialog* dialog, const Error& error, const std::string& tag) {
    Log::e(DialogManager::LOG_CH, "Error Set Dialog Data", error);
    if (!tag.empty())
        Autolog::sendLogToServer(tag, error);
    // The forced hide works without a slide and even during one. Its completion takes the dialog
    // off the stack and checks the queue, so both branches let the next request have its turn.
    dialog ? DialogManager::hideDialog(dialog, true) : checkDialogQueue();
}

// Closing

void Manager::onDisposeComplete() {
    // A dialog that was disposed without having been hidden would hold its queue and the sheet for ever.
    for (TesselBaseDialog* dialog : std::vector(visibleDialogs))
        if (dialog->released() && !container->isHiding(*dialog))
            return container->hideDialog(*dialog, true);
    // Reached when no released dialog is left unhidden; the return above relies on the hide to run
    // this check. If a dialog is still hiding, a waiting request for another one is put back at
    // the head until onHideComplete.
    checkDialogQueue();
}

void Manager::onHideComplete(Event& event) {
    const Ref<TesselBaseDialog> dialog = *event.dataAs<Ref<TesselBaseDialog>>();
    Log::i(DialogManager::LOG_CH, "Dialog Hide Complete", dialog);
    // The dialog is cached before the queue check, so a waiting request for the same id can reuse
    // it.
    if (dialog->dialogCached && dialog->id())
        cachedDialogs[dialog->id().name] = dialog;
    // It must leave the list first, or the check below would find it visible and put the next
    // request back.
    std::erase(visibleDialogs, dialog);
    // A dialog hidden while it was loading would otherwise still report its result here.
    stopListening(*dialog);
    checkDialogQueue();
    // If the check has opened the next dialog, the list isn't empty and this event is left out.
    if (visibleDialogs.empty())
        emit(DialogManager::LAST_DIALOG_HIDE);
    // Sent last, so listeners may find the next dialog already open. The event carries the closed
    // one.
    dispatch(ApplicationEvents(ApplicationEvents::DIALOG_CLOSE, DialogClosed{dialog, dialog->id(), dialog->name()}));
}

/// The queues of one screen or of all.
bool anyQueue(int screen, const std::function<bool(const Queue&)>& test) {
    if (screen != DialogManager::ALL_SCREENS)
        return test(manager().queueOf(screen));
    return std::ranges::any_of(manager().queues, [&](const auto& ofScreen) { return test(ofScreen.second); });
}

} // namespace

Dispatcher& DialogManager::instance() {
    return manager();
}

// Start-up

void DialogManager::init(Sprite& root) {
    root.add(&container());
}

void DialogManager::addRows(const std::vector<DialogRow>& rows) {
    for (const DialogRow& row : rows) {
        // A later row replaces an earlier one with the same id, so an id has at most one row.
        std::erase_if(manager().rows, [&](const DialogRow& old) { return old.id == row.id; });
        manager().rows.push_back(row);
    }
}

std::vector<DialogId> DialogManager::rows() {
    std::vector<DialogId> ids;
    for (const DialogRow& row : manager().rows)
        ids.push_back(row.id);
    return ids;
}

DialogContainer& DialogManager::container() {
    return *manager().container;
}

// Asking and closing

void DialogManager::showDialog(DialogRequest request, DialogTurn turn) {
    manager().offer(request, turn);
}

void DialogManager::clearQueue(int screen) {
    Log::i(LOG_CH, "Clear Dialog Queue");
    // Only waiting requests go; visible dialogs stay open.
    screen == ALL_SCREENS ? manager().queues.clear() : manager().queueOf(screen).clear();
}

void DialogManager::hideDialog(TesselBaseDialog* dialog, bool force) {
    // A late call for a dialog that has gone would take the sheet from the one that is open now.
    if (dialog && (!dialog->released() || dialog == currentDialog()))
        container().hideDialog(*dialog, force);
}

void DialogManager::hideCurrentDialogs(bool force) {
    Log::i("[DialogManager]::hideCurrentDialogs - Start");
    // Each hide can take its dialog out of the manager's list, so the loop walks a copy, newest
    // first.
    const std::vector<Ref<TesselBaseDialog>> visible = manager().visibleDialogs;
    for (auto dialog = visible.rbegin(); dialog != visible.rend(); ++dialog) {
        try {
            // With force the dialog is hidden from here; without it, its own close callback is
            // asked to do so.
            force ? hideDialog(*dialog) : (*dialog)->onCloseCallback();
        } catch (const std::exception& error) {
            Log::e("[DialogManager]::hideCurrentDialogs - Error Send Close Signal", error);
            // A callback that throws doesn't keep its dialog open, nor stop the loop for the
            // others.
            hideDialog(*dialog);
        }
    }
}

// What is open, and what waits

bool DialogManager::isDialogs() {
    return !manager().visibleDialogs.empty();
}

bool DialogManager::isVisible(DialogId id) {
    return std::ranges::any_of(manager().visibleDialogs, [id](TesselBaseDialog* dialog) { return dialog->id() == id; });
}

TesselBaseDialog* DialogManager::currentDialog() {
    // The pointer doesn't own the dialog; a caller that keeps it past a hide needs its own Ref.
    return isDialogs() ? manager().visibleDialogs.back().get() : nullptr;
}

DialogId DialogManager::currentDialogClass() {
    return isDialogs() ? currentDialog()->id() : DialogId();
}

TesselBaseDialog* DialogManager::find(DialogId id) {
    // For an id that was never cached, the lookup adds an empty entry, which reads as null.
    TesselBaseDialog* dialog = isVisible(id) ? currentDialog() : manager().cachedDialogs[id.name].get();
    // A released dialog is reported as absent, so obtain creates a fresh one.
    return dialog && !dialog->released() ? dialog : nullptr;
}

bool DialogManager::isQueued(DialogId id, int screen) {
    return anyQueue(screen, [id](const Queue& queue) { return std::ranges::count(queue, id, &DialogRequest::id) > 0; });
}

bool DialogManager::isQueueEmpty(int screen) {
    // For all screens this holds only if no screen's queue has a request.
    return !anyQueue(screen, [](const Queue& queue) { return !queue.empty(); });
}

// Screens

void DialogManager::changeScreen(int screen) {
    Log::i(LOG_CH, "Change Stack To State", screen);
    // The screen is set before the check, which looks at the current screen's queue. Visible
    // dialogs aren't closed, and while one is open the new screen's requests keep waiting.
    // Listeners of the change may find a dialog opened already.
    manager().currentScreen = screen;
    manager().checkDialogQueue();
    manager().emit(SCREEN_CHANGE);
}

int DialogManager::currentScreen() {
    return manager().currentScreen;
}

void DialogManager::setScreenRestriction(int screen, DialogId id) {
    manager().restrictions[screen].push_back(id);
}

void DialogManager::clearScreenRestrictions(int screen) {
    manager().restrictions[screen].clear();
}

} // namespace game
