#pragma once

#include "match3/host/LevelTutorial.h"

namespace game {

class Lesson;

/// The tutorial of the levels (docs/tutorial.md). It knows no level and no obstacle: it plays the steps that a level's
/// description brings, and answers the turn's questions about the one that shows.
class HelperTL : public LevelTutorial {
public:
    /// Puts one into `levelHost()`; once, at the start.
    static void install();

    HelperTL();
    ~HelperTL() override;

    bool learnGame(FruitField& field, const LevelParams& level) override;
    void destroyHelper(bool force) override;
    void onResize() override;
    bool hasUncompletedSteps() const override { return hasInstance(); }

    bool hasTutorIn(const LevelParams& level) const override;
    bool hasInstance() const override;
    bool onScreen() const override;
    bool canTouchCell(Slot slot) const override;
    bool isFreeBooster(int boosterId) const override;

private:
    Ref<Lesson> _lesson;
};

} // namespace game
