#pragma once

#include "ui/view/GUIPart.h"

namespace game {

/// Mirel's speech bubble. Its text shrinks to fit.
class HelpBubble : public GUIPart {
public:
    using GUIPart::GUIPart;

    /// For any other sentence than that of `setText`; none until the bubble is built.
    TextField* textF() { return dynamic_cast<TextField*>(findNode("txt")); }
    /// The invitation to use a booster.
    void setText() { setToken("txt", "use_booster_hint"); }
};

} // namespace game
