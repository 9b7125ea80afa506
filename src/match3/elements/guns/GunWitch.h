#pragma once

#include "match3/board/fruit/Fruit.h"
#include "match3/elements/guns/GunAim.h"

#include <map>

namespace game {

class GunWitchAnimation;
class VineWitchAnimation;

/// The hostile gun. Every few moves it turns to a line of pieces and covers that line with one kind of obstacle. Only
/// the shot of a plain gun, a fireball, a frozen arrow or lightning destroys it.
class GunWitch : public Fruit {
public:
    static constexpr double ANIMATION_TIME = 2; ///< seconds that the vine of a shot flies

    /// The entry gives the period, and the percentage of each bullet by its type code.
    explicit GunWitch(const Value& config);
    ~GunWitch() override;

    const GunAim& aim() const { return _aim; }
    bool hasBullet(int type) const override { return _bullets.contains(type); }
    /// For a draw in [0, 1). What the percentages leave over goes to the highest code; without any it shoots clouds.
    int getBulletByPersent(double draw) const;

    // What the turn tells it.
    void damage(const Hit& hit) override;
    void stepDone() override;

    /// For the task of its shot.
    void playShoot();

private:
    bool turnToTargets();
    bool hasTargets() const;
    void draw() override;

    GunAim _aim;
    std::map<int, double> _bullets; ///< type code → percentage
    int _period;                    ///< moves from one shot to the next
    int _periodLeft;

    Ref<GunWitchAnimation> _body;
    Ref<VineWitchAnimation> _vine;
};

} // namespace game
