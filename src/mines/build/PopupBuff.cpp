#include "mines/build/PopupBuff.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/GameEvent.h"
#include "core/events/MapTutorialEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "mines/PopupBuffAnimation.h"
#include "mines/home/Buildings.h"
#include "mines/home/HomeLocation.h"
#include "mines/home/PictureHolder.h"
#include "player/User.h"
#include "social/OxaSocApi.h"
#include "social/networks/SocApiNetwork.h"
#include "social/posts/WallPostImageType.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"

#include <algorithm>

namespace game {
namespace {

struct PostPicture {
    std::string_view building;
    const WallPostImageType& picture;
};

/// One without a name for a building that has none.
WallPostImageType postPictureOf(std::string_view building) {
    using Type = WallPostImageType;
    const PostPicture pictures[] = {
        {"House", Type::BUILD_COMPLETE_HOUSE_FB},
        {"Chapel", Type::BUILD_COMPLETE_CHAPEL_FB},
        {"Gazebo", Type::BUILD_COMPLETE_GAZEBO_FB},
        {"Garden", Type::BUILD_COMPLETE_GARDEN_FB},
        {"Road", Type::BUILD_COMPLETE_ROAD_FB},
        {"Lake", Type::BUILD_COMPLETE_LAKE_FB},
        {"Dragon", Type::BUILD_COMPLETE_DRAGON_FB},
        {"Oak", Type::BUILD_COMPLETE_OAK_FB},
        {"BushsRocks2", Type::BUILD_COMPLETE_BUSHROCKS2_FB},
        {"Benchs", Type::BUILD_COMPLETE_BENCHS_FB},
        {"Cornucopia", Type::BUILD_COMPLETE_CORNUCOPIA_FB},
        {"Sunclock", Type::BUILD_COMPLETE_SUNCLOCK_FB},
        {"Bridge", Type::BUILD_COMPLETE_BRIDGE_FB},
        {"Dwarfs", Type::BUILD_COMPLETE_DWARFS_FB},
        {"Fence", Type::BUILD_COMPLETE_FENCE_FB},
    };
    const auto found = std::ranges::find(pictures, building, &PostPicture::building);
    return found == std::end(pictures) ? Type("") : found->picture;
}

} // namespace

PopupBuff::PopupBuff()
    : DialogOf(
          {.pack = DialogPacks::SUNDRY, .node = "PopupBuffBuild", .someAssets = {TesselAtlas::ATLAS_BUFF_POPUP_ANIM}}) {
}

void PopupBuff::onLoadComplete() {
    if (HomeLocation::current() && HomeLocation::iconAssets() && hasData())
        return DialogOf::onLoadComplete();
    Log::w("[PopupBuff]", "No Home Location Or No Data");
    if (tutorialState().isRunning)
        tutorialState().finishTutorial();
    hide();
}

void PopupBuff::onConstructComplete() {
    addButtons();
    setToken("tfTitle", "ind_effect_title");
    setText("tfDescr", data().effects);
    setText("tfItemName", Buildings::titleOf(data().name));
    showPicture();

    Sprite& place = sprite("ContainerImage");
    const auto glow = make<PopupBuffAnimation>();
    glow->setPosition(place.boundsIn(&place).center());
    glow->setTouchable(false);
    place.add(glow);
    DialogOf::onConstructComplete();
}

/// The map tutorial goes on with the next button, also when it still stands aside for the dialog before this one.
void PopupBuff::addButtons() {
    const bool isGuided = tutorialState().isMapTutorial;
    const bool canClose = !tutorialState().isRunning && !isGuided;
    closeButton()->setVisible(canClose);
    showNode("BgBtnClose", canClose);
    shareButton("BtnTell", [this] { post(); })->setVisible(!isGuided);
    _next = labelButton("BtnNext", LangManager::get("next_btn"), [this] { onNextClick(); });
    _next->setVisible(isGuided);
}

void PopupBuff::showPicture() {
    constexpr double MAX_PICTURE_SCALE = 1.2;
    const AssetManagerZip* icons = HomeLocation::iconAssets();
    if (const Ref<Texture> texture = icons ? icons->getTexture(data().name + "Icon") : nullptr)
        PictureHolder(sprite("ContainerItem")).show(texture, {.maxScale = MAX_PICTURE_SCALE});
    else
        Log::e("[PopupBuff]::ERROR - No icon texture!");
}

void PopupBuff::onShowComplete() {
    DialogOf::onShowComplete();
    SoundManager::playSound(MSound::BUILD_FINISH);
    if (tutorialState().isRunning)
        dispatch(MapTutorialEvent(MapTutorialEvent::POPUP_SHOW_COMPLETE));
    displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_BUFF_READY));
}

void PopupBuff::post() {
    // No owner: the dialog does not wait for the post.
    const auto onPosted = [source = statName()](const std::string& postId) {
        const SocApiUser* profile = player().socData();
        Stat::feedPost(source, player().mirel_level(), profile ? profile->network_id : "", postId);
    };
    OxaSocApi::api()->sendNoticeOnWall(
        LangManager::get("fb_og_post_title_build_complite", Buildings::titleOf(data().name)),
        LangManager::get("fb_og_post_desc_build_complite", data().effects), postPictureOf(data().name),
        {onPosted, nullptr});
    hide();
}

void PopupBuff::onNextClick() {
    if (!dialogActive)
        return;
    _next->setEnabled(false);
    displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_BUFF_CLOSE));
    hide();
}

void PopupBuff::onDispose() {
    TesselAssets::instance().clearAssetsAnimations();
}

} // namespace game
