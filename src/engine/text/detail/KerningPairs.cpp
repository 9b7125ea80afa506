#include "engine/text/detail/KerningPairs.h"

#include <hb.h>

namespace eng {
namespace {

constexpr hb_feature_t without(hb_tag_t feature) {
    return {feature, 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
}

/// Every letter is drawn as its own glyph, so the pair must not be measured as any others.
constexpr hb_feature_t PLAIN_LETTERS[] = {without(HB_TAG('l', 'i', 'g', 'a')), without(HB_TAG('c', 'l', 'i', 'g')),
                                          without(HB_TAG('c', 'a', 'l', 't')), without(HB_TAG('l', 'o', 'c', 'l'))};

hb_font_t* openFont(ByteView file) {
    hb_blob_t* blob = hb_blob_create(asText(file).data(), static_cast<unsigned>(file.size()), HB_MEMORY_MODE_READONLY,
                                     nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    hb_font_t* font = hb_font_create(face);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return font;
}

} // namespace

KerningPairs::KerningPairs(ByteView file) : _font(openFont(file)), _pair(hb_buffer_create()) {}

KerningPairs::~KerningPairs() {
    hb_buffer_destroy(_pair);
    hb_font_destroy(_font);
}

int KerningPairs::between(char32_t first, char32_t second) {
    const auto [place, isNew] = _known.try_emplace(std::uint64_t{first} << 32 | second);
    if (isNew)
        place->second = measure(first, second);
    return place->second;
}

int KerningPairs::measure(char32_t first, char32_t second) {
    const std::uint32_t characters[] = {first, second};
    hb_buffer_clear_contents(_pair);
    hb_buffer_add_utf32(_pair, characters, 2, 0, 2);
    hb_buffer_set_direction(_pair, HB_DIRECTION_LTR);
    hb_buffer_set_language(_pair, hb_language_from_string("en", -1)); // not the machine's: texts measure alike on all
    hb_buffer_guess_segment_properties(_pair);
    hb_shape(_font, _pair, PLAIN_LETTERS, std::size(PLAIN_LETTERS));

    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(_pair, nullptr);
    // An accent has merged with its letter, or was set upon it: that is no kerning.
    if (hb_buffer_get_length(_pair) != 2 || places[1].x_advance == 0)
        return 0;
    const hb_codepoint_t firstGlyph = hb_buffer_get_glyph_infos(_pair, nullptr)->codepoint;
    return places[0].x_advance - hb_font_get_glyph_h_advance(_font, firstGlyph) + places[1].x_offset -
           places[0].x_offset;
}

} // namespace eng
