/*
 * Ties map dialogs to the structs they are opened with, so a key called with another struct does
 * not compile. Used without a call, a key makes a request whose data is null.
 */
#pragma once

#include "ui/dialogs/DialogRequest.h"

#include <functional>

namespace game {

struct ComicData {
    std::function<void()> callback; ///< when it has ended
};

struct FinishLocationData {
    int locationID = 0;
    bool isMW = false; ///< of Mirel's world
};

namespace Dialogs {
inline constexpr DialogKey<ComicData> SplashScreenSoc{"SplashScreenSoc"};
inline constexpr DialogKey<> PopupLocationPreview{"PopupLocationPreview"};
inline constexpr DialogKey<> PopupMirelWorld{"PopupMirelWorld"};
inline constexpr DialogKey<FinishLocationData> PopupFinishLocation{"PopupFinishLocation"};
} // namespace Dialogs

} // namespace game
