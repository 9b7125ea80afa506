#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// What goes with every command besides its own parameters.
struct Envelope {
    static constexpr const char* SAVE_PACK = "__mobile_save_pack"; ///< the field that carries a whole save

    /// The parameters, and over them who sends which command, when, and from which build.
    static Value of(const std::string& command, const Value& params);
    /// Signs it, then adds what the signature does not cover.
    static void seal(Value envelope);
    static void setInstall(Value object);
    /// Adds gs_uid, advertising_id and token_for_business where known, and kelto_id.
    static void setIDs(Value object);
    /// The game server of the current network.
    static std::string address();
};

} // namespace game
