#pragma once

#include "match3/board/fruit/StorageFruit.h"

namespace game {

class BeehiveAnimation;

/// An obstacle two cells high that lets a bee out every few moves. Only guns and boosters hurt it: a shot takes one of
/// its two lives, a booster both.
class Beehive : public StorageFruit {
public:
    static constexpr int START_LIFE = 2;
    static constexpr int DEFAULT_PERIOD = 1;
    static constexpr int DEFAULT_BEE_LIVES = 1;

    explicit Beehive(const Value& config);
    ~Beehive() override;

    int life() const { return _life; }
    void damage(const Hit& hit) override;

    // The moves until its next bee.
    int period() const { return _period; }
    void decPeriod() { setPeriod(std::max(0, _period - 1)); }
    void resetPeriod() { setPeriod(_startPeriod); }
    bool canGenerateBee() const { return _period == 0; }
    int beeLives() const { return _beeLives; }

    // Its look.
    /// Where a bee comes out, measured from the middle of its two cells.
    Point pointAddBee() const;
    void playOpen();
    void playKnock();
    void playIdle() override;
    void playRandomIdle() override;

protected:
    void draw() override;

private:
    int lossFrom(const Hit& hit) const;
    void crack();
    void collapse();
    void setPeriod(int period);

    int _life = START_LIFE;
    int _startPeriod;
    int _period;
    int _beeLives;
    Ref<BeehiveAnimation> _skin; ///< none from its last hit on; the picture then ends by itself
};

} // namespace game
