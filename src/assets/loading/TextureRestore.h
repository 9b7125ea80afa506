#pragma once

#include "assets/AssetManagerZip.h"

#include <string>

namespace game {

/// Gives a loaded texture its pixels back after the graphics context was lost. Nothing is kept for that but the place
/// that they came from.
class TextureRestore {
public:
    /// `entry` is the picture's path inside the pack, or empty when the source is the picture itself.
    static void install(AssetManagerZip* manager, Texture* texture, std::string source, std::string entry);

private:
    void begin() const;
    void upload(Bytes file) const;
    void count() const;

    Weak<AssetManagerZip> _manager; ///< its atlases may have gone on to another one
    Texture* _texture = nullptr;    ///< owns every callback
    std::string _source;
    std::string _entry;
};

} // namespace game
