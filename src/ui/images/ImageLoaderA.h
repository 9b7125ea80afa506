#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "engine/graphics/Bitmap.h"

#include <functional>

namespace game {

/// Downloads avatars one at a time, in the order of asking, with up to three attempts each.
struct ImageLoaderA {
    /// Puts the middle square of the picture into the container, at that one's size: a plain rectangle first, then the
    /// avatar fades in and all other children but "Vip" go. `onDone` comes at once for a picture that is known, and
    /// never for one that cannot be had. Without a container the caller places the image.
    static void loadAva(const std::string& url, Sprite* container, std::function<void(Image*)> onDone = {},
                        Object* owner = nullptr);

    /// The bare download: the callback gets none after the third failure. An empty address is never answered.
    static void addLoading(const std::string& url, std::function<void(const std::optional<Bitmap>&)> callback,
                           Object* owner = nullptr);
};

struct AvatarLoader {
    /// The networks' stock pictures are GIFs: the game server's question mark is fetched in their place.
    static std::string filter(const std::string& url);
};

} // namespace game
