#pragma once

#include "social/posts/OpenGraphPost.h"

namespace game {

/// How a story gets to Facebook: as an action on an object, whose page the game's web server renders from its address.
/// The settings are "facebook_namespace" and "og.fb_action_url".
struct OpenGraph {
    /// It has no time-out. A kind whose object has no page is dropped without an answer.
    static void publish(const OpenGraphPost& post);
};

} // namespace game
