#include "ui/animation/SequenseAnimation.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "ui/animation/SequenceFrames.h"

#include <algorithm>

namespace game {

namespace {

constexpr double MORPH_ALPHA = 0.5;

template <class... Parts>
void logSequenceError(const Parts&... parts) {
    if (Log::enabled())
        Log::e(concat(SequenseAnimation::LOG_CH, parts...));
}

/// The empty prefix would take every picture of the atlas; it takes none.
std::vector<Ref<Texture>> framesOf(Atlas& atlas, const std::string& prefix) {
    return prefix.empty() ? std::vector<Ref<Texture>>() : sequenceFrames(atlas, prefix);
}

void copyPlace(const DisplayObject& from, DisplayObject& to) {
    to.setPivot(from.pivotX(), from.pivotY());
    to.setPosition(from.position());
    to.setScaleX(from.scaleX());
    to.setScaleY(from.scaleY());
}

} // namespace

SequenseAnimation::SequenseAnimation(std::string atlasName, std::string texturePrefix)
    : _atlasName(std::move(atlasName)), _texturePrefix(std::move(texturePrefix)) {}

// The scheduler would go on playing the clip of an animation that was dropped without being disposed.
SequenseAnimation::~SequenseAnimation() {
    if (_clip)
        _clip->leaveScheduler();
}

void SequenseAnimation::construct() {
    Atlas* atlas = getAtlas(_atlasName);
    if (!atlas) {
        logSequenceError("::construct - no atlas - ", _atlasName);
        return endWithoutArt();
    }
    std::vector<Ref<Texture>> frames = framesOf(*atlas, _texturePrefix);
    if (frames.empty()) {
        logSequenceError("::construct: no texture- ", _texturePrefix, " in atlas ", _atlasName);
        return endWithoutArt();
    }
    if (_morphMode) {
        _clipMorph = make<FrameClip>(frames, _fps);
        _clipMorph->on(FRAME, this, &SequenseAnimation::morph);
    }
    _clip = make<FrameClip>(std::move(frames), _fps);
    add(_clip);
    if (_clipMorph)
        add(_clipMorph);
    if (onStage())
        addToStageHandler();
    else
        on(ADDED_TO_STAGE, this, &SequenseAnimation::onAddedToStage);
}

void SequenseAnimation::endWithoutArt() {
    const auto end = [this] {
        if (_repeat <= 0)
            return;
        _repeat = 1;
        onCompeteHandler();
    };
    cancel(_missingArtTimer);
    _missingArtTimer = after(MISSING_ART_MS, end, this);
}

void SequenseAnimation::onAddedToStage() {
    off(ADDED_TO_STAGE, this, &SequenseAnimation::onAddedToStage);
    if (_clip)
        addToStageHandler();
}

void SequenseAnimation::addToStageHandler() {
    startClip();
}

void SequenseAnimation::startClip() {
    _clip->play();
    scheduler().add(_clip);
    _clip->on(FrameClip::COMPLETE, this, &SequenseAnimation::onCompeteHandler);
}

void SequenseAnimation::centerClip(double scale) {
    _clip->setScale(scale);
    _clip->centerPivot();
}

void SequenseAnimation::onCompeteHandler() {
    if (_repeat >= 0)
        --_repeat;
    if (_repeat != 0)
        return;
    destroyClip();
    destroyClipMorph();
    std::exchange(_onComplete, {})();
}

void SequenseAnimation::switchAtlas(const std::string& atlasName) {
    _atlasName = atlasName;
    if (!_clip)
        endWithoutArt(); // called off below, when there are frames
    Atlas* atlas = getAtlas(_atlasName);
    if (!atlas)
        return logSequenceError("::switchAtlas - no atlas: ", _atlasName);
    std::vector<Ref<Texture>> frames = framesOf(*atlas, _texturePrefix);
    if (frames.empty())
        return logSequenceError("::switchAtlas: no texture - ", _texturePrefix, " , in atlas ", _atlasName);
    if (std::exchange(isRevertAnim, false))
        std::reverse(frames.begin(), frames.end());

    const auto clip = make<FrameClip>(std::move(frames), _fps);
    if (_clip)
        copyPlace(*_clip, *clip);
    cancel(_missingArtTimer);
    destroyClip();
    _clip = clip;
    add(_clip);
    startClip();
}

void SequenseAnimation::play() {
    for (FrameClip* clip : {_clip.get(), _clipMorph.get()})
        if (clip)
            clip->play();
}

void SequenseAnimation::stop() {
    for (FrameClip* clip : {_clip.get(), _clipMorph.get()})
        if (clip)
            clip->stop();
}

void SequenseAnimation::jumpAndStop(int frame) {
    for (FrameClip* clip : {_clip.get(), _clipMorph.get()})
        if (clip)
            clip->setFrame(frame);
}

void SequenseAnimation::morph() {
    if (!_clip || _clip->frame() == _morphFrame)
        return;
    scheduler().removeTweens(_clipMorph);
    _clipMorph->setFrame(std::exchange(_morphFrame, _clip->frame()));
    _clipMorph->setAlpha(MORPH_ALPHA);
    tween(_clipMorph, 1 / _fps)->to("alpha", 0)->owner(_clipMorph);
}

Atlas* SequenseAnimation::getAtlas(const std::string& name) {
    Atlas* atlas = TesselAssets::instance().getAtlas(name);
    if (!atlas)
        logSequenceError("::getAtlas - ", name);
    return atlas;
}

void SequenseAnimation::destroyClip() {
    discard(_clip);
}

void SequenseAnimation::destroyClipMorph() {
    discard(_clipMorph);
}

void SequenseAnimation::dispose() {
    _onComplete.reset();
    destroyClip();
    destroyClipMorph();
    Sprite::dispose();
}

} // namespace game
