#include "friends/requests/PopupInviteFriends.h"

#include "core/GameConstants.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/UserIdSelector.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "ui/controls/CheckBox.h"
#include "ui/controls/GuiEvent.h"
#include "ui/controls/InputText.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/lists/TileList.h"

#include <map>

namespace game {
namespace {

constexpr const char* NAME = "PopupInviteFriends";
constexpr int COINS = GameConstants::COUNT_COINS_FOR_FRIEND;
constexpr int CLIP_MARGIN = 8;

void lockInvited(const Connection::Ids& ids, int kind) {
    for (const std::string& id : ids) {
        const SocApiUser* user = FriendsManager::instance().getFriendById(id);
        if (!user)
            Log::w(concat("[", NAME, "]"), "Error Invited Friend Not Found", id); // after a logout
        FriendsLock::instance().addToLock(user ? user->hash() : id, kind);
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::INVITE_FRIEND, Value::object({{"id", id}})));
    }
}

} // namespace

// Building

void PopupInviteFriends::onConstructComplete() {
    queueOpener();
    _mode = {data().isFromLeftFriendPanel, data().gift ? ShopListItems::getBoosterById(data().gift) : nullptr};
    FriendsManager::List friends = FriendsManager::instance().notInAppFriendsArr();
    if (!_mode.gift)
        std::erase_if(friends, PopupInviteFriendsItem::hasJoined);
    buildFrame("send_btn", "invite_nobody", std::move(friends), FriendsLock::ANY_KIND);
    showTexts();
    makeGrid();

    const bool hasFriends = !_friends.empty();
    _sendButton->setEnabled(hasFriends);
    _sendButton->setActive(hasFriends);
    _allBox->setEnabled(hasFriends);
    _allBox->setSelected(hasFriends);
    selectAll();
    on(PopupInviteFriendsItem::TOGGLED, this, [this] { _allBox->setSelected(false); });
    DialogOf::onConstructComplete();
}

void PopupInviteFriends::showTexts() {
    hideNodes({"ImageHeartMail", "ImageHearts", "tfTitle"});
    setToken("ElementsInviteFriends.tfTitleInvite", "invite_title");
    setToken("ElementsInviteFriends.txtInvite", "invite_text_2");
    setText("ElementsInviteFriends.tfCount", std::to_string(COINS));
}

void PopupInviteFriends::makeGrid() {
    const bool portrait = DimensionManager::isPortrait();
    constexpr double COLUMN_GAP = 27;
    const auto grid =
        make<TileList>(&node("ContainerItems"), portrait ? 2 : 3, portrait ? 4 : 2,
                       rowsOf<PopupInviteFriendsItem>(_mode), COLUMN_GAP, portrait ? List::VERTICAL : List::HORIZONTAL);
    grid->setMaskMargin(0, CLIP_MARGIN, 0, CLIP_MARGIN);
    grid->useGaps = false;
    fill(grid);
}

/// A win dialog goes before all that the win has queued behind it.
void PopupInviteFriends::queueOpener() {
    const DialogRequest opener = std::exchange(data().opener, {});
    if (opener)
        DialogManager::showDialog(opener, {.makeFirst = opener.id == Dialogs::PopupLevelWin ||
                                                        opener.id == Dialogs::PopupMineWin ||
                                                        opener.id == Dialogs::PopupLevelWinBoss});
}

// Closing

void PopupInviteFriends::onClose() {
    playClick();
    DialogOf::onClose();
}

void PopupInviteFriends::onHide() {
    InputText::destroyNativeGlintTextInput();
    if (std::exchange(data().needPostDialog, false))
        DialogManager::showDialog(Dialogs::PopupMail);
}

void PopupInviteFriends::onDispose() {
    queueOpener(); // if it was closed before it was built
    DialogOf::onDispose();
}

// Picking

/// When the gifts do not reach for all, those in sight get them.
void PopupInviteFriends::selectAll() {
    if (!_grid->currentPage())
        return;
    FriendsManager::List inSight;
    for (const PopupInviteFriendsItem* cell : _grid->currentPage()->rows<PopupInviteFriendsItem>())
        inSight.push_back(cell->data());
    select(inSight);
    select(_friends);
    UserIdSelector::instance().say();
}

void PopupInviteFriends::select(const FriendsManager::List& friends) const {
    int left = _allBox->isSelected() ? _mode.giftsLeft().value_or(std::ssize(friends)) : 0;
    for (const SocApiUser* user : friends) {
        if (left > 0 && PopupInviteFriendsItem::isFriendAllowedForRequest(user, _mode.kind(), _mode)) {
            UserIdSelector::instance().selectOnly(user->network_id);
            --left;
        } else {
            UserIdSelector::instance().unSelectOnly(user->network_id);
        }
    }
}

void PopupInviteFriends::onSelectionChange() {
    if (!CurrentNetwork::isFb())
        return;
    _sendButton->setEnabled(!UserIdSelector::instance().getSelected().empty());
    if (!_sendButton->enabled())
        _allBox->setSelected(false);
    if (_mode.giftsLeft())
        displayDispatcher().dispatch(GuiEvent(GuiEvent::UI_UPDATE_FRIENDS));
}

// Sending

void PopupInviteFriends::send() {
    std::map<int, Connection::Ids> byKind;
    for (const std::string& id : UserIdSelector::instance().getSelected())
        byKind[_mode.kindFor(id)].push_back(id);
    for (const auto& [kind, ids] : byKind)
        sendTo(ids, kind);
    UserIdSelector::instance().clear();
}

void PopupInviteFriends::sendTo(const Connection::Ids& ids, int kind) {
    // No owner: friends who were invited must be locked, also when the dialog was closed meanwhile.
    const auto onSent = [dialog = Weak(this), mode = _mode](const Connection::Ids& reached) {
        const bool isOpen = dialog && dialog->dialogActive;
        if (isOpen)
            dialog->emit(mode.isFromLeftFriendPanel ? GIFT_ALL_SUCCESS_EVENT : INVITE_ALL_SUCCESS_EVENT);
        lockInvited(reached, mode.kind());
        if (isOpen)
            dialog->hide();
    };
    const auto onNotSent = [button = _sendButton] { button->setEnabled(true); };
    if (ids.size() == 1)
        Connection::friendRequest(ids.front(), kind, COINS, onSent, onNotSent, onNotSent, NAME);
    else
        Connection::sendRequestsToFriends(ids, kind, COINS, onSent, onNotSent, onNotSent, NAME);
}

} // namespace game
