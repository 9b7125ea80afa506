#pragma once

#include "match3/specials/supers/WaveRing.h"
#include "ui/animation/IAnimation.h"

namespace game {

class Fruit;
class FruitField;

/// Two swapped supers meet, flash and send a wave over the board. They stay as they then are, for their removal.
class SwapSuperSuperAnimation : public Object {
public:
    static constexpr double DURATION = 0.2;  ///< of the meeting
    static constexpr double WAVE_SHIFT = 10; ///< pixels

    SwapSuperSuperAnimation(Fruit* first, Fruit* second, FruitField* field);

    void play(OnComplete onComplete);
    /// The rings that the pair clears; known from the meeting on.
    const std::vector<WaveRing>& wavePoints() const { return _wavePoints; }
    /// Pushes the elements on a ring, and shakes the screen about the last pair.
    static void playWave(const WaveRing& ring);

private:
    void approach(Fruit& super, const Fruit& other, double scale);
    void meet();
    void showLight();
    void spreadWave(size_t ring);
    void swell();

    // The board keeps the supers, and outlives the task that holds this.
    Fruit* _first;
    Fruit* _second;
    FruitField* _field;
    OnComplete _onComplete;
    std::vector<WaveRing> _wavePoints;
    Weak<Object> _light;
};

} // namespace game
