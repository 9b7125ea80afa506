#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/time/Promise.h"

#include <string>

namespace eng {

/// Advertising films that earn the player a reward.
class Video : public Dispatcher {
public:
    /// `available` may answer differently now.
    static constexpr std::string_view CHANGE = "change";

    virtual bool available(const std::string& provider) = 0;
    /// Resolves when the reward is earned. Where there are no films it fails with "Disabled".
    virtual Promise<> show(const std::string& provider) = 0;
};

} // namespace eng
