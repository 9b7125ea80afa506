#include "ui/animation/ArmatureAnimation.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "engine/time/Clock.h"
#include "ui/RunningLevel.h"

#include <set>

namespace game {

namespace {

/// The skeletons that leave the factory when the level is left.
struct FieldSkeletons {
    std::set<std::string> names;
};

template <class... Parts>
void logArmatureError(const Parts&... parts) {
    if (Log::enabled())
        Log::e(concat(ArmatureAnimation::LOG_CH, parts...));
}

} // namespace

void ArmatureAnimation::init() {
    Log::i(concat(LOG_CH, "::init - Skelta.VERSION"), SkeletonFactory::version());
}

void ArmatureAnimation::disposeFieldSkeletons() {
    for (const std::string& name : std::exchange(runState<FieldSkeletons>().names, {}))
        skeletons().removeData(name);
}

ArmatureAnimation::ArmatureAnimation(std::string atlasId, std::string skeletonId, std::string armatureId,
                                     std::string animationId)
    : _atlasId(std::move(atlasId)), _skeletonId(std::move(skeletonId)), _armatureId(std::move(armatureId)),
      _animationId(std::move(animationId)) {}

// The clock would go on moving the armature of an animation that was dropped without being disposed.
ArmatureAnimation::~ArmatureAnimation() {
    if (armature)
        armature->dispose();
}

void ArmatureAnimation::construct() {
    checkSkeleton();
    if (!checkTextureAtlas()) {
        logArmatureError("::construct - skip animation with timeout");
        _repeat = 1;
        endWithoutArt();
        return;
    }
    _isLoaded = true;
    playArmature(_armatureId);
}

void ArmatureAnimation::checkSkeleton() {
    if (!skeletons().data(_skeletonId)) {
        const Value document = getConfig(_skeletonId);
        if (document.isNone())
            return logArmatureError("::checkSkeleton - not found - ", _skeletonId, ".json!");
        try {
            skeletons().addData(_skeletonId, parseSkeleton(document));
        } catch (const std::exception&) {
            return logArmatureError("::checkSkeleton - Parse Error - ", _skeletonId);
        }
    }
    if (_armatureId.empty()) {
        const std::vector<std::string> names = skeletons().data(_skeletonId)->armatures();
        _armatureId = names.empty() ? "" : names.front();
    }
}

// An atlas that is still registered may have been purged with the packs of an earlier level.
bool ArmatureAnimation::checkTextureAtlas() {
    const Atlas* registered = skeletons().atlas(_atlasId);
    if (registered && !registered->disposed())
        return true;
    Atlas* atlas = getAtlas(_atlasId);
    if (atlas)
        skeletons().addAtlas(_atlasId, atlas);
    else
        logArmatureError("::checkTextureAtlas - No atlas [", _atlasId, "]");
    return atlas != nullptr;
}

void ArmatureAnimation::playArmature(const std::string& name) {
    if (armature && armature->name() == name)
        return;
    releaseArmature();
    armature = buildArmature(name);
    if (!armature) {
        _repeat = 1;
        endWithoutArt();
        return;
    }
    cancel(_missingArtTimer);
    armatureClip = armature->display();
    armatureClip->setName(_atlasId + std::to_string(nowMs()));
    add(armatureClip);
    if (_repeat != 0)
        addCompleteEvent();
    if (onStage())
        onAddedToStage();
    else
        on(ADDED_TO_STAGE, this, &ArmatureAnimation::onAddedToStage);
}

Ref<Armature> ArmatureAnimation::buildArmature(const std::string& name) {
    // Any animation of the same art that was disposed meanwhile has taken the names out of the factory.
    if (_isLoaded && _everBuilt) {
        checkSkeleton();
        checkTextureAtlas();
    }
    Ref<Armature> built = skeletons().build(name, _animationId, _skeletonId, _atlasId);
    if (!built)
        logArmatureError("::playArmature - armature [", name, "] construct: armature not created");
    _everBuilt |= built != nullptr;
    return built;
}

void ArmatureAnimation::onAddedToStage() {
    off(ADDED_TO_STAGE, this, &ArmatureAnimation::onAddedToStage);
    if (armature)
        addToStageHandler();
}

void ArmatureAnimation::addToStageHandler() {
    skeletalClock().add(armature);
    play();
}

void ArmatureAnimation::play() {
    if (armature)
        armature->play();
    else
        logArmatureError("::play - Не могу отыграть armatureId: ", _armatureId, " animation не создан");
}

void ArmatureAnimation::stop() {
    if (armature)
        armature->stop();
}

void ArmatureAnimation::jumpAndPlay(const std::string& movementId) {
    if (armature && !movementId.empty())
        return armature->playMovement(movementId);
    logArmatureError("::jumpAndPlay - не могу отыграть movementId: ", movementId);
    if (!armature && _repeat > 0)
        endWithoutArt();
}

void ArmatureAnimation::playSomeState(const std::string& state, int repeat) {
    _state = state;
    _repeat = repeat;
    if (!armature)
        return endWithoutArt();
    armature->playMovement(state);
    addCompleteEvent();
}

void ArmatureAnimation::endWithoutArt() {
    if (disposed())
        return;
    const auto end = [this] {
        _repeat = std::min(_repeat, 1);
        onAnimationComplete();
    };
    cancel(_missingArtTimer);
    _missingArtTimer = after(MISSING_ART_MS, end, this);
}

void ArmatureAnimation::addCompleteEvent() {
    if (armature)
        armature->on(Armature::COMPLETE, this, &ArmatureAnimation::onAnimationComplete);
}

void ArmatureAnimation::removeCompleteEvent() {
    if (armature)
        armature->off(Armature::COMPLETE, this, &ArmatureAnimation::onAnimationComplete);
}

void ArmatureAnimation::onAnimationComplete() {
    // A movement that the skeleton lacks ends once only, however many passes were asked for.
    if (_repeat > 1 && armature && !armature->hasMovement(armature->movement()))
        _repeat = 1;
    if (_repeat >= 0)
        --_repeat;
    if (_repeat != 0)
        return;
    const OnComplete onComplete = std::exchange(_onComplete, {});
    stop();
    removeCompleteEvent();
    if (_wantRemove)
        dispose();
    onComplete();
}

void ArmatureAnimation::changeRate(Value skeletonDocument) const {
    if (_frameRate != 0 && skeletonDocument.has("frameRate"))
        skeletonDocument.set("frameRate", _frameRate);
}

Value ArmatureAnimation::getConfig(const std::string& name) {
    return TesselAssets::instance().getConfig(name);
}

Atlas* ArmatureAnimation::getAtlas(const std::string& name) {
    return TesselAssets::instance().getAtlas(name);
}

void ArmatureAnimation::dispose() {
    stop();
    _wantRemove = false;
    _onComplete.reset();
    releaseNames();
    releaseArmature();
    Sprite::dispose();
}

void ArmatureAnimation::releaseNames() const {
    if (RunningLevel::current())
        runState<FieldSkeletons>().names.insert(_skeletonId);
    else
        skeletons().removeData(_skeletonId);
    skeletons().removeAtlas(_atlasId);
}

void ArmatureAnimation::releaseArmature() {
    if (!armature)
        return;
    discard(armature);
    discard(armatureClip);
}

} // namespace game
