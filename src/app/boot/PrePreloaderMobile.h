#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <string>
#include <string_view>

namespace game {

/// The splash: a picture over everything, from the first frame until the loading screen is there.
class PrePreloaderMobile : public Sprite {
public:
    /// The name of the picture for a screen of that size.
    static std::string_view pictureFor(double width, double height);

private:
    void made() override;
    void showPicture();
    void fadeOut();
};

} // namespace game
