#pragma once

#include "engine/display/Sprite.h"
#include "engine/skeleton/Armature.h"
#include "ui/animation/IAnimation.h"

#include <string>

namespace eng {
class Atlas;
} // namespace eng

namespace game {

/// Shows one armature of a skeleton. It starts when it reaches the stage and counts the ends of its movement; after
/// the last it removes and disposes itself, and then calls `_onComplete`.
///
/// A subclass sets `_repeat` and what else it needs in its constructor; `made()` builds. Without its art it shows
/// nothing, and every movement that is asked of it ends after MISSING_ART_MS.
class ArmatureAnimation : public Sprite, public IAnimation {
public:
    static constexpr const char* LOG_CH = "[ArmatureAnimation]";

    /// No armature name means the skeleton's first. `animationId` may name another armature that lends its movements.
    explicit ArmatureAnimation(std::string atlasId, std::string skeletonId = {}, std::string armatureId = {},
                               std::string animationId = {});
    ~ArmatureAnimation() override;
    void dispose() override;

    // Playing.
    /// The first movement, unless one was chosen. An override starts the movement that the animation begins with.
    void play() override;
    void stop() override;
    /// Starts that movement and leaves the counting as it is.
    virtual void jumpAndPlay(const std::string& movementId);
    void jumpAndStop(int) override {}
    /// Shows another armature of the skeleton in place of the present one.
    virtual void playArmature(const std::string& name);

    /// Ends of the movement that are still to come. 0 is endless and unobserved, less is endless and observed.
    int repeat() const { return _repeat; }
    void setRepeat(int repeat) { _repeat = repeat; } ///< nothing here calls it
    void setOnComplete(OnComplete onComplete) { _onComplete = std::move(onComplete); }
    /// The rate that `changeRate` writes; 0 leaves the skeleton its own.
    int frameRate() const { return _frameRate; }
    void setFrameRate(int rate) { _frameRate = rate; }
    /// Whether its atlas was found.
    bool isLoaded() const { return _isLoaded; }

    // For the application and the level controller.
    static void init();
    /// While a level runs, its many short effects share their parsed skeletons. Call this when it is left.
    static void disposeFieldSkeletons();

protected:
    /// An override calls `construct()` in its place.
    void made() override { construct(); }
    virtual void construct();

    // What subclasses add to; they call the base first.
    /// Only comes with art: `armatureClip` is there to be scaled, turned and centred.
    virtual void addToStageHandler();
    /// At every end of the movement that is observed.
    virtual void onAnimationComplete();

    /// Starts a movement with a new count, and observes its ends whatever the count.
    virtual void playSomeState(const std::string& state, int repeat = 1);
    void addCompleteEvent();
    void removeCompleteEvent();
    /// Stands in for a movement that cannot be played: its last end comes after MISSING_ART_MS.
    void endWithoutArt();
    void changeRate(Value skeletonDocument) const;

    // Where the art comes from: the registry, unless a dialog has a manager of its own.
    virtual Value getConfig(const std::string& name);
    virtual Atlas* getAtlas(const std::string& name);

    static constexpr int ENDLESS = -1; ///< for `_repeat`

    std::string _atlasId;
    std::string _skeletonId;
    std::string _armatureId;
    std::string _animationId;
    std::string _state; ///< the movement that playSomeState started last
    int _colorFix = 0;  ///< the element's colour, for subclasses
    int _rank = 0;      ///< its rank, for subclasses
    int _repeat = 0;
    int _frameRate = 0;
    bool _wantRemove = true; ///< whether the last end removes and disposes it
    OnComplete _onComplete;  ///< called once, when the count reaches 0
    Ref<Armature> armature;  ///< none without art
    Ref<Sprite> armatureClip;

private:
    void checkSkeleton();
    bool checkTextureAtlas();
    Ref<Armature> buildArmature(const std::string& name);
    void onAddedToStage();
    void releaseArmature();
    void releaseNames() const;

    int _missingArtTimer = 0;
    bool _isLoaded = false;
    bool _everBuilt = false;
};

} // namespace game
