#include "mines/PopupBuffAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {

namespace {

constexpr double SCALE = 2;

AssetManagerZip* packsOfDialog() {
    const TesselBaseDialog* dialog = DialogManager::find(Dialogs::PopupBuff);
    return dialog ? dialog->assetManager() : nullptr;
}

} // namespace

PopupBuffAnimation::PopupBuffAnimation(OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_BUFF_POPUP_ANIM, TesselAtlas::SKELETON_BUFF_POPUP_ANIM,
                        TesselAtlas::SKELETON_BUFF_POPUP_ANIM) {
    _repeat = PLAYS;
    _onComplete = std::move(onComplete);
}

void PopupBuffAnimation::made() {
    construct();
    if (!armature)
        _onComplete.reset();
}

void PopupBuffAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(SCALE);
}

void PopupBuffAnimation::onAnimationComplete() {
    const Ref<PopupBuffAnimation> held = this;
    ArmatureAnimation::onAnimationComplete();
    if (armature)
        play();
}

Value PopupBuffAnimation::getConfig(const std::string& name) {
    const AssetManagerZip* packs = packsOfDialog();
    return packs ? packs->getObject(name) : Value();
}

Atlas* PopupBuffAnimation::getAtlas(const std::string& name) {
    const AssetManagerZip* packs = packsOfDialog();
    return packs ? packs->getTextureAtlas(name) : nullptr;
}

} // namespace game
