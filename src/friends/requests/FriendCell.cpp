#include "friends/requests/FriendCell.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "engine/formats/Unicode.h"
#include "engine/input/TouchEvent.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "social/friends/UserIdSelector.h"
#include "state/Dispatchers.h"
#include "ui/controls/CheckBox.h"
#include "ui/controls/GuiEvent.h"
#include "ui/hint/HintMarker.h"
#include "ui/images/ImageLoader.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view ELLIPSIS = "...";
constexpr double CUT_NAME_SIZE = 12;
constexpr double DIMMED = 0.5;

} // namespace

FriendCell::FriendCell(size_t longestName)
    : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME, "ItemInviteFriend"), _longestName(longestName) {}

FriendCell::~FriendCell() = default;

bool FriendCell::hasHelped(const SocApiUser& user) {
    return std::ranges::any_of(LocationList::getUnlockersFriend(), [&](const LocationList::FriendUnlock& unlock) {
        return unlock.who_unlock_user_id == user.network_id && unlock.level_id == player().level();
    });
}

void FriendCell::onConstructComplete() {
    _size = {width(), height()};
    const TesselAssets& assets = TesselAssets::instance();
    _box = make<CheckBox>(&node("CheckBox"), assets.getTexture("CheckBox"), assets.getTexture("CheckBox_002"));
    _box->setTouch(false);
    _photo = make<ImageLoader>(&node("FriendAvatar.ContainerImage"));

    _touchArea = make<HintMarker>(_size.x, _size.y, WHITE, 0);
    _touchArea->setHandCursor(true);
    add(_touchArea);
    on(TouchEvent::TOUCH, this, &FriendCell::onTouch);
    UserIdSelector::instance().on(UserIdSelector::CHANGE, this, &FriendCell::showTick);
    displayDispatcher().on(GuiEvent::UI_UPDATE_FRIENDS, this, &FriendCell::test);
}

void FriendCell::showItem() {
    setName("Friend" + data()->network_id);
    showName();
    _photo->load(data()->photo);
    showTick();
    test();
}

void FriendCell::showName() {
    const std::u32string name = toUtf32(data()->first_name);
    TextField& label = field("tfName");
    if (name.size() <= _longestName)
        return label.setText(data()->first_name);
    label.setFontSize(CUT_NAME_SIZE);
    label.setText(fromUtf32(name.substr(0, _longestName - ELLIPSIS.size())).append(ELLIPSIS));
}

void FriendCell::showTick() {
    _box->setSelected(data() && UserIdSelector::instance().isSelected(data()->network_id));
}

void FriendCell::test() {
    if (!data())
        return;
    const bool allowed = mayBeAsked();
    setTouchable(allowed);
    setAlpha(allowed ? 1 : DIMMED);
    if (!allowed)
        onRefused();
}

void FriendCell::onRefused() {
    UserIdSelector::instance().unSelectOnly(data()->network_id);
    UserIdSelector::instance().say();
}

void FriendCell::onTouch(TouchEvent& event) {
    if (event.touch(this, TouchPhase::Ended))
        onTap();
}

} // namespace game
