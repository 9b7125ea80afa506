#pragma once

#include "core/Prelude.h"
#include "engine/formats/Zip.h"

namespace game {

/// How much a pack may hold. A small archive can unpack to enough to stop the game or to fill the memory; these lie
/// well above all our own packs (43 entries, 7 MB, 0.3 MB of documents, 11 million pixels).
struct PackLimits {
    static constexpr size_t ENTRIES = 2000;
    static constexpr size_t BYTES = size_t{96} << 20;
    /// JSON and XML together: parsed, they take many times their size.
    static constexpr size_t DOCUMENT_BYTES = size_t{6} << 20;
    static constexpr size_t PIXELS = size_t{64} << 20;

    // Both throw `FormatError`, and may run on a worker.
    /// Judges by the table of contents, at once.
    static void checkContents(const Zip& pack);
    /// Also reads every entry through, so that damage shows in its checksum, and counts the pixels.
    static void checkWhole(const Zip& pack);
};

} // namespace game
