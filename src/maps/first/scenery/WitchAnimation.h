#pragma once

#include "engine/base/Geometry.h"
#include "ui/animation/SequenseAnimation.h"

#include <vector>

namespace eng {
class Tween;
}

namespace game {

struct MapScene;

/// The witch who follows the player's gaze over the first world. She rests on a perch and waves now and then, and
/// flies along an arc to another. Her shadow lies in the layer of the clouds; she is there too, except in flight.
class WitchAnimation : public SequenseAnimation {
public:
    // What her pictures begin with.
    static constexpr const char* STATE_FLY = "broom_fly";
    static constexpr const char* STATE_STANDING = "broom_stand"; ///< she lands; backwards she takes off
    static constexpr const char* STATE_WAVE_STAND = "wave_stand";

    explicit WitchAnimation(const MapScene& scene);
    ~WitchAnimation() override;
    void dispose() override;

    // To the perch that is nearest to a point of the map; nothing without perches.
    void sitNear(Point point);
    /// Nothing when that is where she flew last. A flight that is under way ends where it is.
    void flyTo(Point point);

    /// With her shadow.
    void setVisible(bool visible) override;
    const std::string& state() const { return _texturePrefix; }
    /// 1 while she faces right, else -1.
    int direction() const { return _direction; }

private:
    void made() override;
    void addToStageHandler() override;
    void onCompeteHandler() override;
    Atlas* getAtlas(const std::string& name) override;
    void switchState(const char* state);

    Point perchNear(Point point) const;
    void takeOff();
    void fly();
    void land();
    void rest();
    /// Ends the leg before, and begins the two tweens of the next.
    void beginLeg(double seconds, void (WitchAnimation::*next)());
    void endLeg();
    void keepShadowBelow();

    const MapScene& _scene;
    std::vector<Point> _flyPoints;
    Point _target; ///< of the last flight
    int _direction = 1;
    Ref<Sprite> _shadow = make<Sprite>();
    double _shadowWidth = 0;
    Ref<Tween> _motion;
    Ref<Tween> _shadowMotion;
    int _idleTimer = 0;
};

} // namespace game
