#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// Who hears of which field of a reply, once the save has been merged.
struct ReplyFields {
    /// In two passes, each in the order of the fields' names: the second may rely on all models of the first. Fields
    /// that nobody owns are left to the command's caller.
    static void apply(const Value& reply);
};

} // namespace game
