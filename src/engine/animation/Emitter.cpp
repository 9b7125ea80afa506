/*
 * Spawns, moves and draws short-lived textured particles around a source point. A step enters
 * through `advance`, which drops the particles whose life ends within it, flies the others, then
 * lets `emitFor` add new ones. A particle draws its random numbers once, when made, so `render`
 * only interpolates by age. `start` sets the time left and marks a completion as owed; the event
 * goes out when that time is used up and no particle lives.
 */
#include "engine/animation/Emitter.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/formats/Value.h"
#include "engine/render/Painter.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

constexpr double RADIANS_OF_DEGREE = PI / 180;

// Spreads over value ± variance: 10 with variance 4 and a draw of 0.75 gives 12. Without variance
// no random number is drawn.
double varied(double value, double variance) {
    return variance == 0 ? value : value + variance * (2 * effectRandom() - 1);
}

ColorFactors varied(const ColorFactors& color, const ColorFactors& variance) {
    return {varied(color.r, variance.r), varied(color.g, variance.g), varied(color.b, variance.b),
            varied(color.a, variance.a)};
}

double between(double start, double end, double share) {
    return start + (end - start) * share;
}

Argb between(const ColorFactors& start, const ColorFactors& end, double share) {
    const auto channel = [&](double ColorFactors::*factor) {
        // Clamped only after interpolating, so a factor running from 2 to 0 stays at 255 for the
        // first half of the life. One that is not a number becomes 0.
        const double value = between(start.*factor, end.*factor, share);
        return value > 0 ? static_cast<Argb>(std::min(value, 1.0) * 255 + 0.5) : 0;
    };
    return channel(&ColorFactors::a) << 24 | channel(&ColorFactors::r) << 16 | channel(&ColorFactors::g) << 8 |
           channel(&ColorFactors::b);
}

void setCoordinate(double& coordinate, double value) {
    if (std::isfinite(value))
        coordinate = value;
    else
        logWarning("The point of an emitter must be finite");
}

} // namespace

struct Emitter::Particle {
    // The source is stored as it was at birth, apart from the scattered starting position: radial
    // and tangential pulls refer to it, even after the emitter's point has moved.
    Particle(const EmitterSettings& s, Point source)
        : life(varied(s.life, s.lifeVar)), origin(source),
          position(source + Point{varied(s.x, s.xVar), varied(s.y, s.yVar)}), gravity{varied(s.gravityX, s.gravityXVar),
                                                                                      varied(s.gravityY,
                                                                                             s.gravityYVar)},
          radial(varied(s.radial, s.radialVar)), tangential(varied(s.tangential, s.tangentialVar)),
          startSize(std::max(0.0, varied(s.startSize, s.startSizeVar))),
          endSize(std::max(0.0, varied(s.endSize, s.endSizeVar))),
          startRotation(varied(s.startRotation, s.startRotationVar) * RADIANS_OF_DEGREE),
          endRotation(varied(s.endRotation, s.endRotationVar) * RADIANS_OF_DEGREE),
          startColor(varied(s.startColor, s.startColorVar)), endColor(varied(s.endColor, s.endColorVar)) {
        const double angle = varied(s.angle, s.angleVar) * RADIANS_OF_DEGREE;
        velocity = Point{std::cos(angle), std::sin(angle)} * varied(s.speed, s.speedVar);
    }

    // The tolerance makes a life that ends together with the step count as over despite rounding.
    bool livesAfter(double seconds) const { return age + seconds + TIME_EPSILON < life; }

    void fly(double seconds) {
        Point acceleration = gravity;
        // At the origin itself there is no outward direction, and the length to divide by would be
        // 0.
        if ((radial != 0 || tangential != 0) && position != origin) {
            const Point outward = (position - origin) * (1 / (position - origin).length());
            acceleration = acceleration + outward * radial + Point{-outward.y, outward.x} * tangential;
        }
        // Position goes first, as it needs the velocity from before the step. From rest, gravity
        // 100 over 0.5 s moves it 12.5 pixels and leaves a velocity of 50.
        position = position + (velocity + acceleration * (seconds / 2)) * seconds;
        velocity = velocity + acceleration * seconds;
        age += seconds;
    }

    double age = 0;
    double life;
    Point origin, position, velocity, gravity;
    double radial, tangential;
    double startSize, endSize;
    double startRotation, endRotation;
    ColorFactors startColor, endColor;
};

Emitter::Emitter(Ref<Texture> texture, const EmitterSettings& settings) : _texture(std::move(texture)) {
    DisplayObject::setTouchable(false);
    setSettings(settings);
}

// Defined here because destroying the vector needs the complete `Particle`.
Emitter::~Emitter() = default;

void Emitter::dispose() {
    stop(true);
    leaveScheduler();
    DisplayObject::dispose();
}

bool Emitter::setProp(std::string_view name, const Value& value) {
    if (name != "emitterX" && name != "emitterY")
        return DisplayObject::setProp(name, value);
    setCoordinate(name == "emitterX" ? _source.x : _source.y, value.toNumber());
    return true;
}

Value Emitter::getProp(std::string_view name) const {
    if (name != "emitterX" && name != "emitterY")
        return DisplayObject::getProp(name);
    return name == "emitterX" ? _source.x : _source.y;
}

void Emitter::start(double seconds) {
    // A call while emitting keeps the rhythm; otherwise the first particle is due at once.
    if (!emitting())
        _untilNext = 0;
    _timeLeft = seconds > 0 ? seconds : 0;
    _owesComplete = true;
}

void Emitter::stop(bool atOnce) {
    _timeLeft = 0;
    if (atOnce) {
        _particles.clear();
        _owesComplete = false;
    }
}

int Emitter::particleCount() const {
    return static_cast<int>(_particles.size());
}

void Emitter::setEmitterX(double x) {
    setCoordinate(_source.x, x);
}

void Emitter::setEmitterY(double y) {
    setCoordinate(_source.y, y);
}

void Emitter::setSettings(const EmitterSettings& settings) {
    _settings = settings;
    // No particle keeps a blend of its own, so this one reaches the living ones too.
    setBlend(settings.blend);
}

void Emitter::advance(double seconds) {
    if (!_owesComplete || !(seconds > 0))
        return;
    std::erase_if(_particles, [seconds](const Particle& particle) { return !particle.livesAfter(seconds); });
    for (Particle& particle : _particles)
        particle.fly(seconds);
    if (emitting())
        emitFor(seconds);
    if (!emitting() && _particles.empty()) {
        // Cleared before the event, so that a handler may call `start` and be owed another.
        _owesComplete = false;
        emit(COMPLETE);
    }
}

/// Each particle has flown for the rest of the step since its own moment, so the stream is even at any frame rate.
void Emitter::emitFor(double seconds) {
    const double until = std::min(seconds, _timeLeft);
    // Runs down even when the settings allow no particles, so a timed start still completes.
    _timeLeft = _timeLeft - seconds > TIME_EPSILON ? _timeLeft - seconds : 0;
    if (_settings.max <= 0 || !(_settings.life > TIME_EPSILON))
        return;
    _particles.reserve(size_t(_settings.max));
    // With life 1 and max 25 a particle is due every 0.04 s: a first step of 0.1 s makes them at
    // 0, 0.04 and 0.08, and carries 0.02 over to the next step.
    for (; _untilNext + TIME_EPSILON < until; _untilNext += _settings.life / _settings.max) {
        // When full, the moment passes unused and is not made up for later.
        if (particleCount() >= _settings.max)
            continue;
        if (Particle particle(_settings, _source); particle.livesAfter(seconds - _untilNext)) {
            particle.fly(seconds - _untilNext);
            _particles.push_back(particle);
        }
    }
    _untilNext -= seconds;
}

void Emitter::render(Painter& painter) {
    if (!_texture || _texture->width() <= 0)
        return;
    const Matrix centred = Matrix::translation(-_texture->width() / 2, -_texture->height() / 2);
    for (const Particle& particle : _particles) {
        // Life is above 0 here, because `livesAfter` admitted the particle.
        const double share = particle.age / particle.life;
        const double scale = between(particle.startSize, particle.endSize, share) / _texture->width();
        const double rotation = between(particle.startRotation, particle.endRotation, share);
        const Matrix place = Matrix::placement(particle.position.x, particle.position.y, rotation, scale, scale);
        painter.draw(*_texture, place * centred, between(particle.startColor, particle.endColor, share));
    }
}

} // namespace eng
