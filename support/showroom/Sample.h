#pragma once

#include "showroom/Showroom.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// One state of a dialog or a screen that is worth a picture. Each is shown in a showroom of its own.
///
///     {Dialogs::PopupLevelStart({.id = 1007})},
///     {Dialogs::PopupBuyLifes, "no lives", [] { Showroom::changeUser({{"life", 0}}); }},
///     {.request = Dialogs::PopupShop, .state = "boosters", .then = tapping("ContainerIcon3")},
///     {.screen = "MirelWorldMap", .open = [] { …; return map; }},
struct Sample {
    DialogRequest request;
    std::string state;                        ///< tells the samples of one dialog apart
    std::function<void()> before;             ///< arranges the player and the world
    std::function<void(DisplayObject&)> then; ///< acts on what is shown, before it is looked at

    // In place of a request: what does not go through the dialog manager.
    std::string screen;
    std::function<DisplayObject*()> open; ///< returns when it is shown
    std::function<void()> close;          ///< with it, what stays on the stage is a fault

    /// "PopupBuyLifes-no-lives"
    std::string name() const;
};

using Samples = std::vector<Sample>;

/// For `then`: touches the node at that path.
std::function<void(DisplayObject&)> tapping(std::string path);

// One file of samples/ each. They are called in an open showroom, and only describe: what changes it goes in `before`.
Samples levelSamples();
Samples resultSamples();
Samples mapSamples();
Samples shopSamples();
Samples rewardSamples();
Samples friendSamples();
Samples mineVisitSamples();
Samples homeSamples();
Samples offerSamples();
Samples noticeSamples();
Samples screenSamples();
Samples levelScreenSamples();
Samples lossSamples();
Samples lessonSamples();
Samples allSamples();

} // namespace game
