/*
 * Plays a skeleton animation once, with a caption picture from the current locale's atlas hung on
 * one of its bones. Banner builds both in made(); PopupWin adds just a completion callback, while
 * PopupMagification extends made() to start its sound and music after the base has done its work.
 */
#include "level/Banners.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/skeleton/Armature.h"
#include "engine/skeleton/Bone.h"
#include "match3/turn/FruitGame.h"

namespace game {

namespace {

constexpr const char* CAPTION_BONE = "RX_ANIM_TEXT";
constexpr double CAPTION_SCALE = 0.75;

} // namespace

Banner::Banner(const std::string& art, std::string caption)
    : ArmatureAnimation(art, art), _caption(std::move(caption)) {
    _repeat = 1;
}

void Banner::made() {
    construct();
    if (!armature)
        return;
    Bone* bone = armature->bone(CAPTION_BONE);
    if (!bone) {
        // A missing bone costs only the caption: it is logged and the animation stays.
        Log::e("[Banner]", "no bone", CAPTION_BONE, "in", _skeletonId);
        return;
    }
    const auto caption = TesselAssets::instance().getImage(TesselAssets::getLocaleAtlasName("Locale") + "/" + _caption);
    caption->centerPivot();
    caption->setScale(CAPTION_SCALE);
    bone->holder()->add(caption);
}

PopupWin::PopupWin(OnComplete onComplete) : Banner(TesselAtlas::POPUP_WIN, "win") {
    _onComplete = std::move(onComplete);
}

PopupMagification::PopupMagification() : Banner(TesselAtlas::POPUP_MAGIFICATION, "mirel_mix") {}

void PopupMagification::made() {
    Banner::made();
    // Without a loaded animation the music stays as it was, since PlayDialogs drops such a banner.
    if (!isLoaded())
        return;
    SoundManager::playSound(MSound::START_MEGAHARVESTER);
    SoundManager::musicPlay(FruitGame::instance()->isBossGame() ? MSound::MUSIC_WINNERBONUS_BOSS
                                                                : MSound::MUSIC_WINNERBONUS);
}

} // namespace game
