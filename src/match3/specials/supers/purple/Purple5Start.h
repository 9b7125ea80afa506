#pragma once

#include "match3/specials/supers/SuperArmature.h"

namespace game {

/// The flash with which a violet super begins.
class Purple5Start : public SuperArmature {
public:
    static constexpr double DURATION = 0.5; ///< a longer movement is cut off

    explicit Purple5Start(OnComplete onComplete = {});

protected:
    void made() override;
};

} // namespace game
