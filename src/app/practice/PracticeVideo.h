#pragma once

#include "core/Prelude.h"
#include "engine/services/Video.h"

namespace game {

/// An advertiser that always has a video: a few seconds of a card that says what it is. Closing it early earns nothing.
class PracticeVideo : public Video {
public:
    static constexpr double SECONDS = 5;

    bool available(const std::string& /*provider*/) override { return true; }
    Promise<> show(const std::string& provider) override;
};

} // namespace game
