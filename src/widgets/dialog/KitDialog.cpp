#include "widgets/dialog/KitDialog.h"

#include "analytics/Stat.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "ui/controls/ConnectButton.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/PriceButton.h"
#include "widgets/level/LevelFacts.h"

namespace game {

namespace {

constexpr double SHARE_CAPTION_WIDTH = 0.9; ///< of the layout's

/// A social button may have a background for each network; Facebook's is the one that shows.
void showFacebookLook(Sprite& button) {
    for (DisplayObject* child : button.children())
        if (child->name().ends_with("_vk_bg") || child->name().ends_with("Bg_vk"))
            child->setVisible(false);
}

} // namespace

// Buttons

void KitDialog::playClick() {
    SoundManager::playSound(MSound::CLICK);
}

ClickCallback KitDialog::withSound(Action action, Click click) {
    return [action = std::move(action), click] {
        if (click == Click::Heard)
            playClick();
        action();
    };
}

Ref<Button> KitDialog::button(std::string_view path, Action action, Click click) {
    return UIControlsFactory::createStatesButton(&sprite(path), withSound(std::move(action), click));
}

Ref<Button> KitDialog::labelButton(std::string_view path, std::string caption, Action action, Click click) {
    const auto made = UIControlsFactory::createLabelStatesButton(&sprite(path), withSound(std::move(action), click));
    if (!caption.empty())
        made->setText("txt", std::move(caption));
    return made;
}

Ref<Button> KitDialog::closeButton(std::string_view path) {
    return button(
        path, [this] { onCloseCallback(); }, Click::Silent);
}

Ref<PriceButton> KitDialog::priceButton(std::string_view path, const Booster* item, Action action) {
    return make<PriceButton>(sprite(path), item, withSound(std::move(action), Click::Heard));
}

Ref<ConnectButton> KitDialog::connectButton(std::string_view path, std::string_view token) {
    Sprite& face = sprite(path);
    showFacebookLook(face);
    const auto made = make<ConnectButton>(&face, [this] { onSocClickHandler(); });
    made->setText(LangManager::get(token));
    return made;
}

Ref<Button> KitDialog::plainShareButton(std::string_view path, Action action) {
    Sprite& face = sprite(path);
    showFacebookLook(face);
    if (DisplayObject* caption = face.find("txt")) {
        caption->setX(caption->x() + caption->width() * (1 - SHARE_CAPTION_WIDTH) / 2);
        caption->setWidth(caption->width() * SHARE_CAPTION_WIDTH);
    }
    return labelButton(path, LangManager::get("share_btn"), std::move(action));
}

Ref<Button> KitDialog::shareButton(std::string_view path, Action post) {
    const Ref<Button> share = plainShareButton(path, nullptr);
    const auto onTap = [this, share = share.get(), post = std::move(post)] {
        share->setEnabled(false);
        if (!OxaSocApi::isNO())
            return post();
        MobileNetworkingManager::connectToSocialWeb().then(
            [this](const std::string&) { hide(); }, [share](const std::string&) { share->setEnabled(true); }, this);
    };
    share->clickCallback = withSound(onTap, Click::Heard);
    return share;
}

void KitDialog::enableBtnDialog(bool enabled) {
    Log::add("::enableBtnDialog - value=", enabled);
    for (BaseControl* control : _lockable)
        control->setEnabled(enabled);
}

/// An override has built the rest, and calls this last.
void KitDialog::onConstructComplete() {
    // During a login it cannot know yet who the player will be.
    _network = MobileNetworkingManager::isSwitching() ? "" : OxaSocApi::network();
    for (const char* end : ApplicationEvents::NETWORK_SWITCH_ENDS)
        EventManager::add(end, this, &KitDialog::followLogin);
    TesselBaseDialog::onConstructComplete();
}

// Closing

void KitDialog::onCloseCallback() {
    if (!released() && !_busy && !DialogManager::container().isSliding())
        onClose();
}

void KitDialog::onClose() {
    TesselBaseDialog::onCloseCallback();
}

void KitDialog::leave() {
    _isOver = true;
    if (dialogActive)
        hide();
}

void KitDialog::onShowComplete() {
    TesselBaseDialog::onShowComplete();
    if (_isOver)
        hide();
}

void KitDialog::hideThen(Action action) {
    if (released() || DialogManager::container().isSliding())
        return;
    _afterHide = std::move(action);
    hide();
}

void KitDialog::onHideComplete() {
    if (const Action action = std::exchange(_afterHide, nullptr))
        guarded(action);
    TesselBaseDialog::onHideComplete();
}

// Detours

void KitDialog::detourTo(DialogRequest other, DialogTurn turn) {
    if (_isResuming)
        return enableBtnDialog(true);
    _isOnDetour = true;
    DialogManager::showDialog(std::move(other), turn);
    hide();
}

void KitDialog::detourForCoins(int needCoins) {
    detourTo(Dialogs::PopupBuyCoins({.dialog = request(), .needCoins = needCoins}));
}

void KitDialog::detourForLives() {
    if (request().data && !_isResuming)
        request().data->quiet = true;
    detourTo(Dialogs::PopupBuyLifes({.opener = request()}));
}

bool KitDialog::takeQuiet() {
    return request().data && std::exchange(request().data->quiet, false);
}

// Paying coins

bool KitDialog::canPay(int price, int& autoBuy, int item) {
    DialogData* record = request().data;
    if (const int agreed = record ? std::exchange(record->agreedPrice, 0) : 0;
        _isResuming && agreed > 0 && price > agreed) {
        enableBtnDialog(true);
        return false;
    }
    if (player().canBuy(price))
        return true;
    if (!_isResuming) {
        autoBuy = item;
        if (record)
            record->agreedPrice = price;
    }
    detourForCoins(price);
    return false;
}

void KitDialog::buyForCoins(const Booster& item, int& autoBuy, const std::string& statSource, Action onBought) {
    if (_busy)
        return;
    enableBtnDialog(false);
    if (!canPay(item.chargedPrice(), autoBuy, item.id()))
        return;

    const auto onDone = [this, onBought = std::move(onBought)] {
        _busy = false;
        onBought();
    };
    const auto onError = [this, itemId = item.id()] {
        Log::e(concat("[", id().name, "]"), "Error Purchase", itemId);
        _busy = false;
        enableBtnDialog(true);
    };
    _busy = true;
    if (!Connection::buyBoosterForSeeds(item, onDone, onError, statSource, this))
        onError();
}

void KitDialog::resumePurchase(int& autoBuy, const std::function<void(int)>& buy) {
    const int item = std::exchange(autoBuy, 0);
    if (item == 0)
        return;
    _isResuming = true;
    guarded([&] { buy(item); });
    _isResuming = false;
}

// Paying a life

bool KitDialog::hasLife() {
    Saves::load(); // tells the player's model of those that have come back
    return player().hasLives();
}

void KitDialog::payLife(int level, const Value& amulets, const char* logChannel, Action onStarted) {
    if (!LevelFacts::isReached(level))
        return onCloseCallback();
    enableBtnDialog(false);
    if (!hasLife())
        return detourForLives();

    const auto onDone = [this, onStarted = std::move(onStarted)] {
        _busy = false;
        onStarted();
    };
    const auto onError = [this, logChannel](const std::string& reason) {
        Log::e(logChannel, "Error Start Level", reason);
        _busy = false;
        enableBtnDialog(true);
    };
    _busy = true;
    Connection::startLevel(amulets, onDone, onError, this);
}

// The social network

void KitDialog::onSocClickHandler() {
    Log::add("::onSocClickHandler");
    playClick();
    if (!OxaSocApi::isNO()) {
        NetworkChecker::getNetworkAvailable(true);
        return;
    }
    enableBtnDialog(false);
    _isLoggingIn = true;
    const auto onEnded = [this](const std::string&) {
        _isLoggingIn = false;
        OxaSocApi::isNO() ? enableBtnDialog(true) : onChangedHandler();
    };
    MobileNetworkingManager::connectToSocialWeb().then(onEnded, onEnded, this);
}

void KitDialog::followLogin() {
    if (_isLoggingIn || disposing() || std::exchange(_network, OxaSocApi::network()) == OxaSocApi::network())
        return;
    onLoginChanged();
}

void KitDialog::onChangedHandler() {
    DialogManager::clearQueue();
    hide();
}

void KitDialog::postThenHide(OpenGraphPost post, int statLevel) {
    // No owner: a story that went out is reported, also when the dialog was closed meanwhile.
    const auto onPosted = [dialog = Weak(this), source = statName(), statLevel](const std::string& postId) {
        Stat::feedPost(source, statLevel, OxaSocApi::network_user_id(), postId);
        if (dialog && !dialog->disposing())
            dialog->hide();
    };
    post.explicitlyShared = true;
    post.onDone = {onPosted, nullptr};
    OxaSocApi::fbAction(post);
}

} // namespace game
