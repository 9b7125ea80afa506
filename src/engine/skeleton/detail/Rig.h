#pragma once

#include "engine/graphics/Atlas.h"
#include "engine/skeleton/detail/ArmatureData.h"

#include <memory>

namespace eng {

/// What all armatures that are built alike have in common: the data, the textures and the movements.
class Rig {
public:
    struct Picture {
        /// None when the atlas lacks it.
        Ref<Texture> texture;
        /// From the texture's coordinates to the bone's.
        Matrix onBone;
    };

    /// The movements are those of `source`, which may be `data` itself.
    Rig(std::shared_ptr<const ArmatureData> data, const ArmatureData& source, const Atlas& atlas);

    const ArmatureData& data() const { return *_data; }
    const std::vector<Movement>& movements() const { return _source == _data.get() ? _data->movements : _lent; }
    const std::vector<Picture>& pictures(int slot) const { return _pictures[size_t(slot)]; }

    // For the factory, which looks for a rig that it has made before.
    bool isOf(const ArmatureData* data, const ArmatureData* source) const {
        return data == _data.get() && source == _source;
    }
    bool uses(const Atlas* atlas) const { return atlas == _atlas; }

private:
    Picture findPicture(const PictureData& picture, const Atlas& atlas) const;
    void borrowMovements(const ArmatureData& source);

    std::shared_ptr<const ArmatureData> _data;
    const ArmatureData* _source; ///< only compared
    const Atlas* _atlas;         ///< only compared
    std::vector<Movement> _lent;
    std::vector<std::vector<Picture>> _pictures;
};

} // namespace eng
