/*
 * Throws when a pack goes beyond fixed budgets of entries, bytes, document bytes and, in
 * `checkWhole`, pixels, each drawn down through `spend`.
 */
#include "assets/loading/PackLimits.h"

#include "assets/AssetName.h"
#include "engine/formats/FormatError.h"
#include "engine/graphics/ImageCodec.h"

namespace game {
namespace {

// Compares before it subtracts, since `left` is unsigned and would wrap round: with 5 left, 5
// still passes and 6 throws.
void spend(size_t& left, size_t amount, const char* what) {
    if (amount > left)
        throw FormatError(std::string("The pack has too many ") + what);
    left -= amount;
}

size_t pixelsIn(const Bytes& entry) try {
    const Bitmap picture = decodeImage(entry, Decoding::WhenRead);
    return static_cast<size_t>(picture.width()) * static_cast<size_t>(picture.height());
} catch (const FormatError&) {
    return 0; // it is no picture that could be loaded
}

} // namespace

void PackLimits::checkContents(const Zip& pack) {
    size_t entries = ENTRIES, bytes = BYTES, documentBytes = DOCUMENT_BYTES;
    spend(entries, pack.count(), "entries");
    for (size_t index = 0; index < pack.count(); ++index) {
        spend(bytes, pack.size(index), "bytes");
        if (const AssetName entry(pack.name(index)); entry.extension == "json" || entry.extension == "xml")
            spend(documentBytes, pack.size(index), "bytes of documents");
    }
}

void PackLimits::checkWhole(const Zip& pack) {
    // Goes first, so that the entry count and sizes are within bounds before an entry is unpacked
    // for its pixels.
    checkContents(pack);
    size_t pixels = PIXELS;
    for (size_t index = 0; index < pack.count(); ++index)
        spend(pixels, pixelsIn(pack.bytes(index)), "pixels");
}

} // namespace game
