#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/display/Sprite.h"
#include "engine/skeleton/Bone.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

class Pose;
class Rig;
class SkeletalClock;
struct Movement;

/// A figure of bones and pictures that plays movements; `skeletons().build(…)` makes one, and it moves while it is on
/// `skeletalClock()`. Moving only counts time: the pose is worked out when it is drawn, measured or asked for.
class Armature : public Dispatcher {
public:
    /// Raised at every start and at every new pass of a loop.
    static constexpr const char* START = "start";
    /// Raised at the end of every pass. The handler may play again or dispose.
    static constexpr const char* COMPLETE = "complete";
    // Numbers of passes.
    static constexpr int AS_THE_DATA_SAYS = -1;
    static constexpr int ENDLESS = 0;

    explicit Armature(std::shared_ptr<const Rig> rig);
    /// Leaves the clock and raises nothing more. The display is not disposed: it is a child like any other.
    void dispose() override;

    const std::string& name() const;
    /// The pictures of the slots. Own objects may be added to it.
    Sprite* display() const { return _display.get(); }

    // Playing.
    /// The first movement when none was started, and the same again when it had ended; otherwise goes on.
    void play();
    /// From the beginning. An unknown movement is logged, leaves the pose as it is and lasts one frame.
    void playMovement(std::string_view name, int times = AS_THE_DATA_SAYS);
    /// Stays on the pose.
    void stop();
    bool playing() const { return _state == State::Playing; }
    /// The one that was started last; "" before the first.
    const std::string& movement() const { return _movementName; }
    bool hasMovement(std::string_view name) const;
    /// False holds every key frame until the next.
    bool interpolate() const;
    void setInterpolate(bool interpolate);

    // Places for objects of the game; none for an unknown name.
    Bone* bone(std::string_view name);
    Bone* slot(std::string_view name);

private:
    friend class SkeletalClock;
    enum class State : std::uint8_t { Unstarted, Playing, Stopped, Ended };

    void advance(double seconds);
    void endPasses();
    void showPose();
    /// False when the handler has stopped, restarted or disposed the armature.
    bool raise(const char* type);
    Bone* handle(int bone, int slot);

    std::shared_ptr<Pose> _pose;
    Ref<Sprite> _display;
    std::vector<Ref<Bone>> _bones; ///< those that were asked for

    State _state = State::Unstarted;
    const Movement* _movement = nullptr; ///< none for an unknown one
    std::string _movementName;
    double _duration = 0; ///< of one pass, in seconds
    double _time = 0;     ///< in this pass
    double _age = 0;      ///< since the start, for the fade
    int _times = ENDLESS;
    int _passes = 0;
    unsigned _changes = 0; ///< grows with every start and stop

    SkeletalClock* _clock = nullptr;
    size_t _placeOnClock = 0;
};

} // namespace eng
