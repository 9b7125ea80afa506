#include "friends/requests/PopupAskLifes.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "friends/requests/PopupAskLifesItem.h"
#include "player/User.h"
#include "server/Connection.h"
#include "social/friends/UserIdSelector.h"
#include "state/CurrentNetwork.h"
#include "ui/controls/CheckBox.h"
#include "ui/lists/TileList.h"

#include <algorithm>

namespace game {
namespace {

constexpr int COLUMNS = 2;
constexpr int ROWS = 4;
constexpr double COLUMN_GAP = 60;

bool mayBeAsked(const SocApiUser* user) {
    return PopupAskLifesItem::isFriendAllowedForRequest(user, PopupAskLifesItem::KIND);
}

} // namespace

void PopupAskLifes::onConstructComplete() {
    EventManager::add(GameEvent::GAME_LIFE_CHANGED, this, &PopupAskLifes::onLifeChanged);
    buildFrame("ask_btn", "no_friend_text", FriendsManager::instance().allFriendsArr(), PopupAskLifesItem::KIND);
    setToken("tfTitle", "ask_life_title")->setAutoScale(true);
    showNode("ElementsInviteFriends", false);
    fill(make<TileList>(&node("ContainerItems"), COLUMNS, ROWS, rowsOf<PopupAskLifesItem>(), COLUMN_GAP,
                        List::VERTICAL));

    if (CurrentNetwork::isFb()) {
        _allBox->setSelected(true);
        selectAll();
    } else {
        hideNodes({"CheckBox", "tfAskAll", "Button3Green2"});
    }
    DialogOf::onConstructComplete();
}

// Closing

void PopupAskLifes::onLifeChanged() {
    if (!player().isFullLife())
        return;
    EventManager::remove(GameEvent::GAME_LIFE_CHANGED, this, &PopupAskLifes::onLifeChanged);
    leave();
}

void PopupAskLifes::onHide() {
    if (const DialogRequest next = std::exchange(data().dialog, {}))
        DialogManager::showDialog(next);
}

// Picking

void PopupAskLifes::selectAll() {
    UserIdSelector& selection = UserIdSelector::instance();
    for (const SocApiUser* user : _friends)
        _allBox->isSelected() && mayBeAsked(user) ? selection.selectOnly(user->network_id)
                                                  : selection.unSelectOnly(user->network_id);
    selection.say();
}

void PopupAskLifes::onSelectionChange() {
    const size_t selected = UserIdSelector::instance().getSelected().size();
    _sendButton->setEnabled(selected > 0);
    _allBox->setSelected(selected > 0 && selected == countAllowed());
}

size_t PopupAskLifes::countAllowed() {
    if (!_allowed)
        _allowed = std::ranges::count_if(_friends, mayBeAsked);
    return *_allowed;
}

void PopupAskLifes::send() {
    const Connection::Ids ids = UserIdSelector::instance().getSelected();
    if (ids.empty())
        return;
    // Nobody is locked here: the server's next list of locks does that.
    const auto onEnded = [this] {
        if (dialogActive)
            hide();
    };
    Connection::sendRequestsToFriends(ids, PopupAskLifesItem::KIND, 1, onEnded, onEnded, onEnded, "PopupAskLife", this);
    UserIdSelector::instance().clear();
}

} // namespace game
