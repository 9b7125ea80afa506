#include "maps/common/FriendChips.h"

#include "core/log/Log.h"
#include "engine/formats/Numbers.h"
#include "maps/common/MapLevel.h"
#include "social/friends/FriendsManager.h"
#include "widgets/map/MapAvatar.h"

#include <map>

namespace game {
namespace {

constexpr int MOST_ON_A_LEVEL = 2;
constexpr int PHOTO_CORNERS = 16;
constexpr double VIP_SCALE = 0.4;

} // namespace

void FriendChips::place(int SocApiUser::*level, const ButtonOf& buttonOf, AssetStores* assets) {
    removeAll(true);
    std::map<int, int> standing;
    for (SocApiUser* person : FriendsManager::instance().appFriends()) {
        const int theirs = person->*level;
        const MapLevel* button = theirs > 0 && standing[theirs] < MOST_ON_A_LEVEL ? buttonOf(theirs) : nullptr;
        if (!button)
            continue;
        try {
            addChip(*person, theirs, *button, standing[theirs] > 0, assets);
            ++standing[theirs];
        } catch (const std::exception& error) {
            Log::e("[FriendChips]::place - Error Add Friend Avatar", person->toString(), error);
        }
    }
}

void FriendChips::addChip(SocApiUser& person, int level, const MapLevel& button, bool isSecond, AssetStores* assets) {
    const auto chip = make<MapAvatar>("FrameSmall", assets);
    const Rect frame = chip->bounds();
    chip->addAva(&person, frame.width, frame.height, 0, 0, PHOTO_CORNERS);
    chip->level = level;
    chip->addHint(person.first_name);

    const Point leftEdge{button.x() - button.imageWidth() / 2, button.y() + 15};
    const Point place = leftEdge + (isSecond ? Point{3 - frame.width, frame.height / 2} : Point{-frame.width / 2, 0});
    chip->setPosition(toInt32(place.x), toInt32(place.y));
    if (person.vip)
        chip->addVip(VIP_SCALE);
    addAt(chip, 0);
}

} // namespace game
