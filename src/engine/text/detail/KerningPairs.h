#pragma once

#include "engine/base/Bytes.h"

#include <unordered_map>

struct hb_buffer_t;
struct hb_font_t;

namespace eng {

/// The kerning of a font file, which must outlive this. FreeType reads only the old "kern" table, and today's fonts
/// have theirs in "GPOS"; so HarfBuzz sets each pair of letters once, and the answer is kept.
class KerningPairs {
public:
    explicit KerningPairs(ByteView file);
    KerningPairs(const KerningPairs&) = delete;
    KerningPairs& operator=(const KerningPairs&) = delete;
    ~KerningPairs();

    /// What is added to the pen between the two, in the font's units.
    int between(char32_t first, char32_t second);

private:
    int measure(char32_t first, char32_t second);

    hb_font_t* _font;
    hb_buffer_t* _pair;
    std::unordered_map<std::uint64_t, int> _known;
};

} // namespace eng
