#include "friends/requests/FriendPicker.h"

#include "core/net/NetworkChecker.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/UserIdSelector.h"
#include "ui/controls/CheckBox.h"
#include "ui/lists/TileList.h"

#include <algorithm>

namespace game {

FriendPicker::FriendPicker() : KitDialog({.pack = DialogPacks::SHOPS, .node = oriented("PopupAskLifes")}) {}

FriendPicker::~FriendPicker() = default;

void FriendPicker::buildFrame(std::string_view sendToken, std::string_view nobodyToken, FriendsManager::List friends,
                              int lockKind) {
    _friends = std::move(friends);
    std::stable_partition(_friends.begin(), _friends.end(), [lockKind](SocApiUser* user) {
        return !FriendsLock::instance().isLocked(user->hash(), lockKind);
    });

    closeButton();
    _sendButton = labelButton("Button3Green2", LangManager::get(sendToken), [this] { onSendClick(); });
    setToken("tfAskAll", "send_all_chbox");
    setToken("tfNobody", nobodyToken)->setVisible(_friends.empty());
    hideNodes({"ShopPages1", "ShopPages2", "ShopPages3"});

    const Ref<Texture> tick = assetManager()->getTexture("CheckBox_2");
    _allBox = make<CheckBox>(&node("CheckBox"), assetManager()->getTexture("CheckBox"),
                             tick ? tick : assetManager()->getTexture("CheckBox_002"));
    _allBox->on(UIControlEvent::BUTTON_CLICKED, this, &FriendPicker::selectAll);
    UserIdSelector::instance().on(UserIdSelector::CHANGE, this, &FriendPicker::onSelectionChange);
}

void FriendPicker::fill(const Ref<TileList>& grid) {
    _grid = grid;
    _grid->spreadRowsOver(_grid->height());
    _grid->setUseTouchScroll(true);
    _grid->setDataProvider(_friends);
    _grid->updateDataProvider();
}

void FriendPicker::onSendClick() {
    _sendButton->setEnabled(false);
    NetworkChecker::checkNetwork(true).then([this] { send(); }, [this] { _sendButton->setEnabled(true); }, this);
}

void FriendPicker::onDispose() {
    UserIdSelector::instance().off(UserIdSelector::CHANGE, this, &FriendPicker::onSelectionChange);
    UserIdSelector::instance().clear();
}

} // namespace game
