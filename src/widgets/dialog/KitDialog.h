#pragma once

#include "ui/controls/Button.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/DialogPacks.h"
#include "ui/dialogs/TesselBaseDialog.h"

namespace game {

class Booster;
class ConnectButton;
class PriceButton;
struct OpenGraphPost;

/// What the game's dialogs have in common, so that the file of each reads as what it shows and what its buttons do.
/// Derive through `DialogOf<Fields, KitDialog>`; PopupLevelExit is the shortest example.
///
///     void PopupExample::onConstructComplete() {
///         setToken("tfTitle", "example_title");
///         closeButton();
///         lockable(priceButton("BtnBuy", item, [this] { buy(); }));
///         DialogOf::onConstructComplete();
///     }
///
/// Buttons live as long as their nodes, and throw when the node is missing. Their actions may capture `this`.
class KitDialog : public TesselBaseDialog {
public:
    using Action = std::function<void()>;
    enum class Click { Heard, Silent };

    using TesselBaseDialog::TesselBaseDialog;

    /// Goes on to onClose(), unless the dialog is sliding or busy: its answer would count, but it could not close.
    void onCloseCallback() final;
    void onShowComplete() override;
    void onHideComplete() override;

    /// Switches all that was made lockable().
    virtual void enableBtnDialog(bool enabled);

protected:
    void onConstructComplete() override;

    // Buttons. A tap plays the click and then acts.
    /// A picture: the skin named like the node, or else what the layout drew.
    Ref<Button> button(std::string_view path, Action action, Click click = Click::Heard);
    /// One with text fields, which the result can set. A `caption` goes into "txt".
    Ref<Button> labelButton(std::string_view path, std::string caption, Action action, Click click = Click::Heard);
    /// Calls onCloseCallback(), as the back key does; the sound is onClose()'s.
    Ref<Button> closeButton(std::string_view path = "BtnCloseViolet");
    /// Shows what the item costs in coins.
    Ref<PriceButton> priceButton(std::string_view path, const Booster* item, Action action);
    /// Calls onSocClickHandler(). Its caption is the text of `token`.
    Ref<ConnectButton> connectButton(std::string_view path, std::string_view token);
    /// A tap disables it and calls `post`. A player without a network logs in instead, which closes the dialog.
    Ref<Button> shareButton(std::string_view path, Action post);
    /// The looks of that alone, for a button that behaves otherwise.
    Ref<Button> plainShareButton(std::string_view path, Action action);
    /// For enableBtnDialog().
    template <class Control>
    Ref<Control> lockable(Ref<Control> control) {
        _lockable.push_back(control);
        return control;
    }
    static void playClick();

    // Closing.
    /// The close button and the back key. As it is: nothing under a tutorial, else hide().
    virtual void onClose();
    /// Hides, and acts when the slide out has ended, just before the disposal.
    void hideThen(Action action);
    /// Hides, after the slide in if need be: for what happens by itself.
    void leave();
    /// While an answer is awaited that must find the dialog open (a video, a payment), it cannot be closed.
    void setBusy(bool busy) { _busy = busy; }
    bool isBusy() const { return _busy; }

    // Detours: another dialog takes this one's place, and brings it back with the same record.
    void detourTo(DialogRequest other, DialogTurn turn = {});
    /// The coin shop; it closes by itself at that balance, never at 0.
    void detourForCoins(int needCoins);
    /// The lives dialog, which knows for each opener what follows.
    void detourForLives();
    /// For onHide() and onDispose(): it is only away, so what follows its end must wait.
    bool isOnDetour() const { return _isOnDetour; }
    /// Whether it is back from the lives or the invite dialog, and has played its fanfare before. Answers once.
    bool takeQuiet();

    // Paying coins. `autoBuy` is that field of the dialog's record.
    /// Locks the buttons and buys; a failure unlocks them. Short of coins, it notes the item and takes the detour.
    void buyForCoins(const Booster& item, int& autoBuy, const std::string& statSource, Action onBought);
    /// The first half of that, for what is bought in another way: false when it has dealt with a shortage.
    bool canPay(int price, int& autoBuy, int item);
    /// For onShowComplete(): when an item was noted, `buy` gets it, once. Coins that are still short lead to no second
    /// detour, nor do missing lives, and a price that has risen meanwhile is not paid; the buttons are unlocked
    /// instead.
    void resumePurchase(int& autoBuy, const std::function<void(int item)>& buy);

    // Paying a life.
    /// Asks the save, as nothing counts lives while a level is shown: one may have come back behind the dialog.
    static bool hasLife();
    /// For another try at the level behind the dialog: locks the buttons and sends the start command; a failure unlocks
    /// them. Without a life it takes the detour. A login in the level may have brought a player who has not reached it;
    /// then the dialog closes as by its close button.
    void payLife(int level, const Value& amulets, const char* logChannel, Action onStarted);

    // The social network.
    /// Logs in; for a player who is logged in already it only tells when the internet is gone.
    virtual void onSocClickHandler();
    /// The login has succeeded. As it is: no dialog waits any more, and this one hides.
    virtual void onChangedHandler();
    /// A login or a logout has ended on another network than the dialog was built on, and not by its own button, after
    /// which it closes. An override shows what the player can do now.
    virtual void onLoginChanged() {}
    /// Posts the story as one that the player asked for. When that succeeds, it is reported with statName() and
    /// `statLevel`, and the dialog hides.
    void postThenHide(OpenGraphPost post, int statLevel);

private:
    static ClickCallback withSound(Action action, Click click);
    void followLogin();

    std::vector<Ref<BaseControl>> _lockable;
    Action _afterHide;
    std::string _network;      ///< that it shows
    bool _isLoggingIn = false; ///< by its own button
    bool _isOver = false;
    bool _busy = false;
    bool _isOnDetour = false;
    bool _isResuming = false; ///< inside resumePurchase()
};

} // namespace game
