#pragma once

#include "match3/board/fruit/Fruit.h"
#include "match3/elements/guns/GunAim.h"

#include <map>

namespace eng {
class TextField;
}

namespace game {

class GunFireAnimation;

/// A cannon that never leaves its cell. Pieces of its colour that are removed at its four sides count it down; at 0, or
/// when it is hit, it fires along its ray and then takes another colour. After every move it turns to the next target.
class Gun : public Fruit {
public:
    static constexpr int DEFAULT_COUNTER = 3;

    /// The entry gives the counter of each colour; without any the gun has the level's colours.
    explicit Gun(const Value& config);
    ~Gun() override;
    void made() override;
    void dispose() override;

    const GunAim& aim() const { return _aim; }
    /// The pieces that its present colour still needs, and those that it needs after a shot.
    int currentCounter() const { return _counters.at(_color).current; }
    int targetCounter() const { return _counters.at(_color).target; }
    /// What a shot from `pos` hits, the nearest first: the aim's ray, up to and with the first jewel.
    static std::vector<Slot> getExplode(Slot pos, const GunAim& aim);

    // What the turn tells it.
    void damage(const Hit& hit) override;
    void burnNear(const NearHit& hit) override;
    void stepDone() override;
    void cycleDone() override { _gunsBroken.clear(); }

    // For the tasks of its shot.
    void playShoot();
    /// Its ray has hit that gun, whose answer it will ignore for the rest of the cycle.
    void addBrokenGun(const Gun& gun) { _gunsBroken.push_back(&gun); }
    void changeColor();

private:
    struct Counter {
        int target = 0;
        int current = 0;
    };

    void shoot(bool force = false, int priority = 1);
    bool canShootByOpenDoors() const;
    bool hasSetOff(const Fruit* other) const;
    void resetUnRotatable();
    bool hasTargets() const;
    int getRandomColor() const;
    void setCurrentCounter(int value);

    void draw() override;
    void drawColor();
    void stopShots();
    int rotationIndex() const override { return _aim.index(); }

    GunAim _aim;
    std::map<int, Counter> _counters; ///< by colour
    /// This turn's, from when they are queued; a fixed gun's only until they have ended. While there is one, the gun
    /// fires only when forced.
    int _shotsFired = 0;
    std::vector<const Gun*> _gunsBroken;

    Ref<Sprite> _imageContainer; ///< picture and counter, which recoil together
    Ref<TextField> _counterText;
    std::vector<Ref<GunFireAnimation>> _shots;
};

} // namespace game
