#pragma once

#include "engine/animation/EmitterSettings.h"
#include "engine/display/DisplayObject.h"
#include "engine/graphics/Texture.h"
#include "engine/tween/SchedulerItem.h"

#include <limits>
#include <vector>

namespace eng {

/// A source of particles. It is made stopped and moves only while it is on a scheduler: `scheduler().add(emitter)`.
/// It measures 0 × 0 and takes no touches.
class Emitter : public DisplayObject, public SchedulerItem {
public:
    /// Raised when it has stopped and the last particle is gone.
    static constexpr const char* COMPLETE = "complete";
    static constexpr double ENDLESS = std::numeric_limits<double>::infinity();

    explicit Emitter(Ref<Texture> texture, const EmitterSettings& settings = {});
    ~Emitter() override;
    /// All particles vanish, and it leaves its scheduler.
    void dispose() override;
    /// Knows "emitterX" and "emitterY", too.
    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;
    void advance(double seconds) override;

    // Emitting.
    void start(double seconds = ENDLESS);
    /// No new particles. The living ones fade out, or vanish at once and without an event.
    void stop(bool atOnce = false);
    bool emitting() const { return _timeLeft > 0; }
    int particleCount() const;

    // Where new particles appear, in own coordinates; the living stay where they are.
    double emitterX() const { return _source.x; }
    double emitterY() const { return _source.y; }
    void setEmitterX(double x);
    void setEmitterY(double y);

    // Changes reach the particles that are still to come.
    const EmitterSettings& settings() const { return _settings; }
    void setSettings(const EmitterSettings& settings);

protected:
    void render(Painter& painter) override;

private:
    struct Particle;

    void emitFor(double seconds);

    Ref<Texture> _texture;
    EmitterSettings _settings;
    std::vector<Particle> _particles; ///< the oldest first
    Point _source;
    double _timeLeft = 0;
    double _untilNext = 0; ///< seconds to the next particle
    bool _owesComplete = false;
};

} // namespace eng
