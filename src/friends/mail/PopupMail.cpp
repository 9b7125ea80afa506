#include "friends/mail/PopupMail.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "friends/mail/MailItemRenderer.h"
#include "player/User.h"
#include "social/FriendRequest.h"
#include "social/mail/UserMail.h"
#include "state/CurrentNetwork.h"
#include "ui/controls/ConnectButton.h"
#include "ui/lists/List.h"

namespace game {
namespace {

constexpr int ROW_GAP = 5;
constexpr double SWIPE = 15;
constexpr int FIRST_LEVEL_WITH_GIFTS = 1003;
constexpr int UNLISTED_KIND = 1004;

bool isUnlisted(const Ref<UserMailData>& entry) {
    if (entry->request_id == FriendRequest::FRIEND_REQUEST_SEND_GIFT)
        return player().mirel_level() < FIRST_LEVEL_WITH_GIFTS;
    return entry->request_id == UNLISTED_KIND;
}

} // namespace

PopupMail::PopupMail() : KitDialog({.pack = DialogPacks::SUNDRY, .node = "PopupMail"}) {}

PopupMail::~PopupMail() = default;

void PopupMail::onConstructComplete() {
    button(
        "BtnCloseViolet", [this] { onCloseCallback(); }, Click::Heard);
    makeList();
    setToken("tfTitle", "email_title");
    setToken("tfNoMail", "not_email");
    lockable(connectButton("BtnLogin", "connect_btn"));
    showLogin();
    initMail();

    EventManager::add(GameEvent::GAME_LIFE_CHANGED, this, [this] { _list->refreshDataProvider(true); });
    EventManager::add(UserMail::MAIL_DELETED, this, &PopupMail::initMail);
    // A reply replaces all entries; the old ones no longer count down.
    EventManager::add(GameEvent::UPDATE_MAIL_COUNT, this, [this] {
        if (_mail != UserMail::getInMail())
            initMail();
    });
    KitDialog::onConstructComplete();
}

void PopupMail::makeList() {
    _list = make<List>(&node("ContainerItems"), rowsOf<MailItemRenderer>(), List::VERTICAL);
    _list->setVgap(ROW_GAP);
    constexpr int ROWS = 4;
    _list->setSize(_list->width(), ROWS * (_list->itemHeight() + ROW_GAP));
    _list->setUseTouchScroll(true);
    _list->touchScrollThreshold = SWIPE;
    _list->on(UIControlEvent::SCROLL_COMPLETE, this, [this] { _dots.select(_list->pageIndex()); });
    _dots = PageDots(findNode("ContainerDots"));
}

void PopupMail::onLoginChanged() {
    showLogin();
    initMail();
}

void PopupMail::showLogin() {
    _asksToLogIn = CurrentNetwork::isNO();
    node("ContainerItems").setTouchable(!_asksToLogIn);
    for (const char* name : {"IconGiftHeartMail", "BackElementCompanign", "BtnLogin"})
        showNode(name, _asksToLogIn);
    if (findNode("tfSocialLogin"))
        setToken("tfSocialLogin", "mail_login")->setVisible(_asksToLogIn);
}

void PopupMail::initMail() {
    _mail = UserMail::getInMail();
    std::vector<Ref<UserMailData>> rows = _mail;
    if (_asksToLogIn) // also when the login has brought mail: the dialog then closes
        rows.clear();
    std::erase_if(rows, isUnlisted);
    for (const char* name : {"tfNoMail", "MailMark"})
        showNode(name, rows.empty() && !_asksToLogIn);
    // An answered letter leaves the list, and the player where they were in it.
    const int page = _list->pageIndex();
    _list->setDataProvider(rows);
    _list->updateDataProvider();
    _list->stepTo(page);
    _dots.show(_list->pageCount(), _list->pageIndex());
}

} // namespace game
