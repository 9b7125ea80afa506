#pragma once

#include "match3/animations/Match4Animation.h"

namespace game {

/// The beam of an exploding line piece: the light of a four-match with another movement.
class Match4ExplosionAnimation : public Match4Animation {
public:
    static constexpr const char* LINE_EXPLOSION_SUFFIX = "Finish";

    Match4ExplosionAnimation(int color, Point direction, OnComplete onComplete = {});

    void playArmature(const std::string& name) override;

protected:
    void addToStageHandler() override;
};

} // namespace game
