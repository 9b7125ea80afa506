/*
 * Cuts a font down to the given letters with HarfBuzz. An input object collects what to keep, the
 * subsetter applies it to the whole face, and the bytes of the new face are returned. Each
 * HarfBuzz object has an owner that destroys it, also when an exception is thrown.
 */
#include "packer/FontCutter.h"

#include <glib.h>
#include <hb-ot.h>
#include <hb-subset.h>
#include <memory>
#include <stdexcept>

namespace packer {

namespace {

// A null pointer is never passed to `destroy`, so a result may be wrapped before it is tested.
template <typename T>
std::unique_ptr<T, void (*)(T*)> own(T* thing, void (*destroy)(T*)) {
    return {thing, destroy};
}

void keepOnlyLegalNames(hb_subset_input_t* input) {
    hb_set_t* names = hb_subset_input_set(input, HB_SUBSET_SETS_NAME_ID);
    // The input starts out with name ids of its own, which have to go first.
    hb_set_clear(names);
    for (const auto id : {HB_OT_NAME_ID_COPYRIGHT, HB_OT_NAME_ID_LICENSE, HB_OT_NAME_ID_LICENSE_URL})
        hb_set_add(names, id);
}

} // namespace

std::string cutFont(const std::string& font, const std::string& letters) {
    // The GLib calls that step through the letters expect valid UTF-8 and do not test it.
    if (!g_utf8_validate(letters.c_str(), -1, nullptr))
        throw std::runtime_error("the letters of a font are not UTF-8");
    const auto input = own(hb_subset_input_create_or_fail(), hb_subset_input_destroy);
    for (const char* letter = letters.c_str(); *letter; letter = g_utf8_next_char(letter))
        hb_set_add(hb_subset_input_unicode_set(input.get()), g_utf8_get_char(letter));
    keepOnlyLegalNames(input.get());
    // The empty box stands for a letter that no font has. Ligatures and other variants are never asked for.
    hb_subset_input_set_flags(input.get(), HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
    hb_set_add(hb_subset_input_set(input.get(), HB_SUBSET_SETS_DROP_TABLE_TAG), HB_OT_TAG_GSUB);

    // The blob refers to the bytes of `font` without a copy, so `font` must outlive it.
    const auto file = own(hb_blob_create(font.data(), unsigned(font.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr),
                          hb_blob_destroy);
    const auto whole = own(hb_face_create(file.get(), 0), hb_face_destroy);
    const auto cut = own(hb_subset_or_fail(whole.get(), input.get()), hb_face_destroy);
    // hb_face_create() gives an empty face, not null, for bytes that it cannot use; the glyph
    // count reveals that.
    if (!cut || hb_face_get_glyph_count(whole.get()) == 0)
        throw std::runtime_error("a font cannot be cut down");
    const auto result = own(hb_face_reference_blob(cut.get()), hb_blob_destroy);
    return {hb_blob_get_data(result.get(), nullptr), hb_blob_get_length(result.get())};
}

} // namespace packer
