#pragma once

#include "engine/display/Image.h"
#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The endless glow of a T piece.
class HotspotAnimationT : public SequenseAnimation {
public:
    explicit HotspotAnimationT(int color, OnComplete onComplete = {});

    /// A still light, centred, that the element puts behind its own pictures. None without art.
    Image* getBackLight() const { return _backLight; }

protected:
    void made() override;
    void addToStageHandler() override;

private:
    std::string _prefix;
    Ref<Image> _backLight;
};

} // namespace game
