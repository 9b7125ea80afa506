#pragma once

#include "engine/base/Bytes.h"
#include "engine/time/Config.h"

#include <span>
#include <string_view>

namespace fuzz {

/// One kind of file that comes from disk or network. Its samples lie in corpus/<name>.
struct Format {
    std::string_view name;
    /// Reads the bytes and uses the result as the game would. A refusal is `false` or an `eng::Error`.
    bool (*read)(eng::ByteView bytes);
    eng::Backend backend = eng::Backend::Null;
    /// After so many inputs the engine starts afresh.
    int inputsPerRun = 1000;
};

std::span<const Format> allFormats();

} // namespace fuzz
