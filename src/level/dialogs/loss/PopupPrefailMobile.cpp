#include "level/dialogs/loss/PopupPrefailMobile.h"

#include "analytics/KeltoStat.h"
#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "device/VideoOfferManager.h"
#include "level/dialogs/loss/FriendToAsk.h"
#include "level/dialogs/loss/PopupPrefailManager.h"
#include "match3/board/FruitField.h"
#include "match3/play/LoseCondition.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "shell/MobileNetworkingManager.h"
#include "social/friends/FriendsLock.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/SocApiUser.h"
#include "ui/controls/ConnectButton.h"
#include "ui/images/ImageLoader.h"
#include "ui/root/PopupConnection.h"
#include "ui/view/GUIHelper.h"

namespace game {

namespace {

constexpr int AVATAR_CORNERS = 20;

constexpr const char* COINS_BLOCK = "BgItemPrefail1";
constexpr const char* FRIEND_BLOCK = "BgItemPrefail2";
constexpr const char* VIDEO_BLOCK = "VideoMovesBlock";

/// Why the level is about to be lost.
struct Case {
    const char* title;
    int item;
    std::string_view picture;
    std::string_view pictureWithBombs;
};

constexpr Case TIME_UP{"time_end_title", ShopListItems::ADD_TIME, "BlockTime", "BlockTimeBomb"};
constexpr Case NO_MOVES{"move_end_title", ShopListItems::BOOST_MOVES, "BlockMoves", "BlockMovesBomb"};
constexpr Case BOMB{"bomb_end_title", ShopListItems::ADD_BOMB_LIVES, "BlockBomb", "BlockBomb"};

/// With equal gaps: all three fill the area, fewer also keep a gap above and below.
void stack(const std::vector<DisplayObject*>& blocks, Rect area) {
    double free = area.height;
    for (const DisplayObject* block : blocks)
        free -= block->height();
    const bool fillsArea = blocks.size() == 3;
    const double gap = free / static_cast<double>(fillsArea ? blocks.size() - 1 : blocks.size() + 1);
    double y = area.y + (fillsArea ? 0 : gap);
    for (DisplayObject* block : blocks) {
        block->setY(block->y() + y - block->bounds().y);
        y += block->height() + gap;
    }
}

} // namespace

PopupPrefailMobile::PopupPrefailMobile()
    : ContinueOffer("PopupPrefail", "[PopupPrefail]", KeltoStat::POPUP_PREFAIL_GAME) {}

PopupPrefailMobile::~PopupPrefailMobile() = default;

std::string PopupPrefailMobile::statName() const {
    return Stat::FROM_POPUP_LEVEL_PREFAIL;
}

// Building

void PopupPrefailMobile::onData() {
    ContinueOffer::onData();
    if (!game())
        return;
    _isTimeGame = game()->isGameTypeTime();
    data().limitUsedUp = data().limitUsedUp || game()->loseCondition()->check();
    if (!data().limitUsedUp && !data().fromBomb) {
        Log::w(_logChannel, "Unknown Lose Type");
        DialogManager::hideDialog(this, true);
    }
}

void PopupPrefailMobile::onConstructComplete() {
    if (!game())
        return DialogManager::hideDialog(this, true);
    try {
        buildCoinsBlock();
        buildFriendBlock();
        buildVideoBlock();
        _blockArea = node(COINS_BLOCK).bounds();
        _blockArea.height = node(VIDEO_BLOCK).bounds().bottom() - _blockArea.y;
        updateVisibility();
    } catch (const std::exception& error) {
        Log::e(_logChannel, "Error Construct Dialog Elements", error);
    }
    ContinueOffer::onConstructComplete();
}

void PopupPrefailMobile::buildCoinsBlock() {
    const Case& why = !data().limitUsedUp ? BOMB : _isTimeGame ? TIME_UP : NO_MOVES;
    offerForCoins(why.item);
    setToken("txt", why.title);

    const bool needBombsRefill = data().fromBomb || !game()->field()->getBombs().empty();
    const std::string picture(needBombsRefill ? why.pictureWithBombs : why.picture);
    for (const Case& other : {TIME_UP, NO_MOVES, BOMB})
        for (const std::string_view name : {other.picture, other.pictureWithBombs})
            if (DisplayObject* unused = findNode(name); unused && name != picture)
                unused->dispose();

    const auto caption = [&](const char* name, std::string text) {
        if (findNode(picture + name))
            setText(picture + name, std::move(text));
    };
    caption(".tfBombIcon", concat("+", Continuation::FOR_COINS.bombSteps));
    caption(".tfBombMoves", LangManager::get("buy_5_moves_text"));
    if (_isTimeGame)
        caption(".tfTimeMoves",
                concat("+", Continuation::FOR_COINS.seconds, "\n", LangManager::get("buy_15_seconds_text")));
    else
        caption(".tfMoves", LangManager::get("buy_5_moves_text"));
    gather(COINS_BLOCK, {picture, "Btn5Green"});
}

void PopupPrefailMobile::buildFriendBlock() {
    setToken("tfMovesAsk", "ask_friends_btn");
    lockable(connectButton("BtnEnterBlue", "fb_connect_btn"));
    setToken("tfMoves2", "free_text");
    lockable(labelButton("Button3Green2", LangManager::get("ask_btn"), [this] { askFriend(); }));
    _avatar = make<ImageLoader>(&node("FriendAvatar.ContainerImage"), 1, AVATAR_CORNERS);

    showNode(_isTimeGame ? "Icon3Moves" : "Icon15Moves", false);
    const char* amount = _isTimeGame ? "Icon15Moves" : "Icon3Moves";
    gather(FRIEND_BLOCK, {"tfMovesAsk", "BtnEnterBlue", amount, "FriendAvatar", "tfMoves2", "Button3Green2"});
}

void PopupPrefailMobile::buildVideoBlock() {
    setToken("VideoMovesBlock.tfVideoMoves", _isTimeGame ? "add_second_text" : "add_move_text");
    lockable(labelButton("VideoMovesBlock.ButtonVideo", LangManager::get("watch_video_btn"), [this] { watchVideo(); }));
}

/// So that the block moves as one.
void PopupPrefailMobile::gather(std::string_view block, std::initializer_list<std::string_view> parts) {
    std::vector<Ref<DisplayObject>> nodes;
    for (const std::string_view part : parts)
        nodes.push_back(&node(part));
    GUIHelper::wrapElements(&sprite(block), nodes);
}

void PopupPrefailMobile::updateVisibility() {
    if (!game())
        return;
    showNode(FRIEND_BLOCK, PopupPrefailManager::getRequestAvailable(*game()) && showFriend());
    showNode(VIDEO_BLOCK, PopupPrefailManager::getVideoAvailable(*game()));

    std::vector<DisplayObject*> shown;
    for (const char* block : {COINS_BLOCK, FRIEND_BLOCK, VIDEO_BLOCK})
        if (node(block).visible())
            shown.push_back(&node(block));
    stack(shown, _blockArea);
}

/// Or, without a network, the way to log in. False when there is nobody to ask.
bool PopupPrefailMobile::showFriend() {
    const bool mustLogIn = CurrentNetwork::isNO();
    Sprite& block = sprite(FRIEND_BLOCK);
    for (const char* name : {"tfMovesAsk", "BtnEnterBlue"})
        GUIHelper::setVisible(mustLogIn, {block.find(name)});
    for (const char* name : {_isTimeGame ? "Icon15Moves" : "Icon3Moves", "FriendAvatar", "tfMoves2", "Button3Green2"})
        GUIHelper::setVisible(!mustLogIn, {block.find(name)});
    if (mustLogIn)
        return true;

    const SocApiUser* proposed = FriendToAsk::instance().propose();
    if (proposed)
        _avatar->load(proposed->photo200());
    return proposed;
}

void PopupPrefailMobile::onShowComplete() {
    SoundManager::musicFadeOut();
    ContinueOffer::onShowComplete();
}

// The ways to go on

void PopupPrefailMobile::onSocClickHandler() {
    if (!CurrentNetwork::isNO())
        return updateVisibility();
    setWaiting(true);
    playClick();
    const auto stay = [this] {
        setWaiting(false);
        updateVisibility();
    };
    const auto onLoggedIn = [this, stay] {
        connectionState().isFirstSync ? continueWith(Continuation::FROM_FRIEND) : stay();
    };
    MobileNetworkingManager::connectToSocialWeb().then(onLoggedIn, stay, this);
}

void PopupPrefailMobile::askFriend() {
    const auto onFailed = [this] {
        setWaiting(false);
        updateVisibility();
    };
    const auto onCancelled = [onFailed] {
        FriendToAsk::instance().passOver();
        onFailed();
    };
    const auto onSent = [this, onFailed](const Connection::Ids& reached) {
        reached.empty() ? onFailed() : onFriendAsked(reached.front());
    };
    setWaiting(true);
    const Connection::Ids offered = Connection::friendRequest(
        FriendToAsk::instance().id(), Connection::FRIEND_REQUEST_INVITE, 1, onSent, onFailed, onCancelled, "", this);
    if (offered.empty()) // the network showed nothing, and may never answer
        setWaiting(false);
}

void PopupPrefailMobile::onFriendAsked(const std::string& id) {
    FriendsLock::instance().addToLock(id, Connection::FRIEND_REQUEST_INVITE);
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::INVITE_FRIEND, Value::object({{"id", id}})));
    Stat::requestAsked(statName(), "moves", {id});
    if (game())
        PopupPrefailManager::setRequestFriendUsed(*game());
    continueWith(Continuation::FROM_FRIEND);
}

void PopupPrefailMobile::watchVideo() {
    if (player().is_paid != User::UNPAID || !VideoOfferManager::isVideoOfferAvailable())
        return PopupConnection::show(false);
    const auto onRewarded = [this] {
        if (game())
            PopupPrefailManager::setVideoOfferUsed(*game());
        continueWith(Continuation::FOR_VIDEO);
    };
    const auto onRejected = [this](const std::string& reason) {
        Log::w(_logChannel, "Error Show Video Offer", reason);
        setWaiting(false);
        VideoOfferManager::showFailure(reason);
    };
    setWaiting(true);
    VideoOfferManager::showVideoOffer().then(onRewarded, onRejected, this);
}

void PopupPrefailMobile::setWaiting(bool waiting) {
    setBusy(waiting);
    enableBtnDialog(!waiting);
}

void PopupPrefailMobile::continueWith(Continuation::Gift gift) {
    if (disposing() || std::exchange(_continued, true))
        return;
    DialogManager::clearQueue();
    SoundManager::musicFadeIn();
    goOn(gift);
}

// Declining

void PopupPrefailMobile::onClose() {
    DialogManager::clearQueue();
    hide();
}

void PopupPrefailMobile::onDispose() {
    if (_avatar)
        _avatar->dispose();
    try {
        if (!_continued && !isOnDetour() && game() && game()->isGameLose())
            giveUp();
    } catch (const std::exception& error) {
        Log::e(_logChannel, "Error Lose Game", error);
    }
}

} // namespace game
