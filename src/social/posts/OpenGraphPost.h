#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "social/posts/FBAction.h"

#include <string>
#include <vector>

namespace game {

/// One story for Facebook.
///
///     OxaSocApi::fbAction({.action = FBAction::DEFEAT_A_BOSS, .id = 2, .descReplaces = {"15"},
///                          .explicitlyShared = true, .onDone = {[this](auto& postId) { onPosted(postId); }, this}});
struct OpenGraphPost {
    FBAction action;
    int id = 0;                                  ///< picks the object's picture
    std::vector<std::string> titleReplaces = {}; ///< for the gaps in the object's title
    std::vector<std::string> descReplaces = {};
    bool explicitlyShared = false;             ///< the player asked for it
    Callback<const std::string&> onDone = {};  ///< with the post's id
    Callback<const std::string&> onError = {}; ///< with the reason
    bool shareOpenGraph = false;               ///< through the network's share dialog
    std::string message = {};
};

} // namespace game
