#pragma once

#include "engine/animation/FrameClip.h"
#include "engine/display/Sprite.h"
#include "ui/animation/IAnimation.h"

#include <string>

namespace eng {
class Atlas;
} // namespace eng

namespace game {

/// Plays the pictures of an atlas whose names begin with a prefix. It starts when it reaches the stage; after its last
/// pass the clip goes and `_onComplete` is called. The empty sprite stays until somebody removes it.
///
/// A subclass sets `_fps`, `_repeat` and what else it needs in its constructor; `made()` builds. Without its art it
/// shows nothing and, unless it is endless, ends after MISSING_ART_MS.
class SequenseAnimation : public Sprite, public IAnimation {
public:
    static constexpr const char* LOG_CH = "[SequenseAnimation]";

    SequenseAnimation(std::string atlasName, std::string texturePrefix);
    ~SequenseAnimation() override;
    void dispose() override;

    // Playing.
    void play() override;
    /// Goes back to the first frame.
    void stop() override;
    /// Shows that frame, and neither starts nor stops.
    void jumpAndStop(int frame) override;
    /// Plays the frames of the present prefix from another atlas, in the place of the present clip.
    virtual void switchAtlas(const std::string& atlasName);

    /// Passes still to come; 0 or less is endless.
    int repeat() const { return _repeat; }
    void setRepeat(int repeat) { _repeat = repeat; }
    void setOnComplete(OnComplete onComplete) { _onComplete = std::move(onComplete); }

protected:
    /// An override calls `construct()` in its place.
    void made() override { construct(); }
    virtual void construct();

    // What subclasses add to; they call the base first.
    /// Only comes with art: `_clip` is there to be scaled, turned and centred.
    virtual void addToStageHandler();
    /// At the end of every pass.
    virtual void onCompeteHandler();

    virtual Atlas* getAtlas(const std::string& name);
    /// Scales the clip and puts its middle on the origin.
    void centerClip(double scale = 1);
    void destroyClip();
    void destroyClipMorph();

    std::string _atlasName;
    std::string _texturePrefix;
    int _repeat = 1;
    double _fps = 20;
    bool _morphMode = false;   ///< every frame fades out above the next
    bool isRevertAnim = false; ///< the next switchAtlas plays backwards
    OnComplete _onComplete;    ///< called once, when the count reaches 0
    Ref<FrameClip> _clip;      ///< none without art, and after the last pass
    Ref<FrameClip> _clipMorph;

private:
    void onAddedToStage();
    void startClip();
    void endWithoutArt();
    void morph();

    int _morphFrame = 0;
    int _missingArtTimer = 0;
};

} // namespace game
