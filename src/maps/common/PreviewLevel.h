#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "maps/common/GroundMap.h"

#include <optional>

namespace eng {
class Image;
}

namespace game {

class AssetStores;

/// The bubble with the miniature of a level's board. It grows out of the middle of its lower edge.
class PreviewLevel : public Sprite {
public:
    PreviewLevel();
    ~PreviewLevel() override;

    /// The background is the registry's "PreviewLevel"; without that there is none.
    void setBoard(const std::optional<GroundMap>& ground, const AssetStores* assets);
    void popUp();
    /// At the end it leaves its parent.
    void shrinkAway();

private:
    Ref<Image> _background;
};

} // namespace game
