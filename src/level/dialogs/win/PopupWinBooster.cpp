#include "level/dialogs/win/PopupWinBooster.h"

#include "analytics/Stat.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "ui/effects/BoosterDiscoveryEffect.h"

#include <algorithm>

namespace game {

namespace {

constexpr double EFFECT_SCALE = 1.5;

struct Post {
    std::string_view item;
    const WallPostImageType& picture;
    const char* source;
};

const Post POSTS[] = {
    {"fireball", WallPostImageType::UNLOCK_BOOSTER_1_FB, Stat::FROM_POPUP_BOOSTER_FIREBALL},
    {"tornado", WallPostImageType::UNLOCK_BOOSTER_2_FB, Stat::FROM_POPUP_BOOSTER_TORNADO},
    {"frostarrow", WallPostImageType::UNLOCK_BOOSTER_3_FB, Stat::FROM_POPUP_BOOSTER_ICEARROW},
    {"lightning", WallPostImageType::UNLOCK_BOOSTER_4_FB, Stat::FROM_POPUP_BOOSTER_LIGHTNING},
};
const Post OTHER_POST{"", WallPostImageType::POST_GAME_SHARE, Stat::FROM_POPUP_BOOSTER};

const Post& postOf(const Booster& item) {
    const auto post = std::ranges::find(POSTS, item.name(), &Post::item);
    return post == std::end(POSTS) ? OTHER_POST : *post;
}

} // namespace

PopupWinBooster::PopupWinBooster() : DialogOf({.pack = DialogPacks::SUNDRY, .node = "PopupOpenBooster"}) {}

PopupWinBooster::~PopupWinBooster() = default;

void PopupWinBooster::onData() {
    if (!data().boosters.empty())
        _item = ShopListItems::getBoosterById(data().boosters.front());
}

void PopupWinBooster::onConstructComplete() {
    if (!_item)
        return hide();
    button(
        "BtnCloseViolet", [this] { hide(); }, Click::Silent);
    plainShareButton("BtnTell", [this] { share(); });
    setToken("tfTitle", "new_booster_title");
    setText("tfBooster", itemText("name"));
    setText("txt", itemText("hint"));

    DisplayObject& place = node("ContainerImageBooster");
    place.setX((width() / scale() - place.width()) / 2);
    if (const DisplayObject* back = findNode("BackElement"))
        place.setY(back->y());

    SoundManager::playSound(MSound::ACHIVEMENT);
    DialogOf::onConstructComplete();
}

// The rays come late: the dialog is fitted to the screen, and slid in, by what it measures.
void PopupWinBooster::onShowComplete() {
    DialogOf::onShowComplete();
    SoundManager::playSound(MSound::ACHIVEMENT);
    Sprite& place = sprite("ContainerImageBooster");
    const auto effect = make<BoosterDiscoveryEffect>(make<Image>(_item->iconTexture()));
    effect->setPosition(place.width() / 2, place.height() / 2);
    effect->setScale(EFFECT_SCALE);
    place.add(effect);
}

void PopupWinBooster::share() {
    if (OxaSocApi::isNO()) {
        MobileNetworkingManager::connectToSocialWeb().then([this](const std::string&) { hide(); },
                                                           [](const std::string&) {}, this);
        return;
    }
    const std::string name = itemText("name");
    const Post& post = postOf(*_item);
    // No owner: a post that went out is reported, also when the dialog was closed meanwhile.
    const auto onPosted = [dialog = Weak(this), source = post.source](const std::string& postId) {
        Stat::feedPost(source, player().mirel_level(), OxaSocApi::network_user_id(), postId);
        if (dialog && !dialog->disposing())
            dialog->hide();
    };
    if (SocApiNetwork* network = OxaSocApi::api())
        network->sendNoticeOnWall(LangManager::get("fb_og_post_title_unlock_booster", name),
                                  LangManager::get("fb_og_post_desc_unlock_booster", name), post.picture,
                                  {onPosted, nullptr});
}

std::string PopupWinBooster::itemText(std::string_view kind) const {
    return LangManager::get(concat("booster_", _item->name(), "_", kind));
}

} // namespace game
