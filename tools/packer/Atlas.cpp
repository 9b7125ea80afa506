/*
 * Builds an atlas in two stages: add() trims and pads a picture and records a region that points
 * to its cutout, then finish() has the cutouts arranged, copies them onto the sheet and writes the
 * XML. Regions refer to cutouts by index and the places come in the order of the cutouts, so
 * neither list may be reordered on its own. Several regions may share one cutout.
 */
#include "packer/Atlas.h"

#include "packer/Arrangement.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace packer {

namespace {

/// Below this alpha the far end of a blur is not worth its room.
constexpr int FAINTEST_SEEN = 3;

/// What can be seen of a picture, and one pixel more, so that a scaled edge fades out as it would without the cut.
Rect worthKeeping(const Bitmap& picture) {
    // The box starts inside out, so the first visible pixel sets all four sides. Right and bottom
    // are exclusive.
    int left = picture.width(), top = picture.height(), right = 0, bottom = 0;
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            if (picture.at(x, y).a < FAINTEST_SEEN)
                continue;
            left = std::min(left, x);
            top = std::min(top, y);
            right = std::max(right, x + 1);
            bottom = y + 1;
        }
    }
    // Nothing was visible. One pixel is kept all the same, because with a width of 0 the clamping
    // in cutWithPadding() would have no valid range.
    if (right == 0)
        return {0, 0, 1, 1};
    // The extra pixel must not leave the picture. Visible columns 5 to 9 in a picture 20 wide give
    // 5 and 10, then 4 and 11, so a width of 7.
    left = std::max(left - 1, 0);
    top = std::max(top - 1, 0);
    return {left, top, std::min(right + 1, picture.width()) - left, std::min(bottom + 1, picture.height()) - top};
}

// Clamping makes each padding pixel read the nearest pixel of the kept part. With a padding of 2
// and a kept width of 5, columns 0 to 8 of the cutout read 0, 0, 0, 1, 2, 3, 4, 4, 4.
Bitmap cutWithPadding(const Bitmap& picture, const Rect& kept) {
    Bitmap cutout(kept.w + 2 * Atlas::PADDING, kept.h + 2 * Atlas::PADDING);
    for (int y = 0; y < cutout.height(); ++y)
        for (int x = 0; x < cutout.width(); ++x)
            cutout.at(x, y) = picture.at(kept.x + std::clamp(x - Atlas::PADDING, 0, kept.w - 1),
                                         kept.y + std::clamp(y - Atlas::PADDING, 0, kept.h - 1));
    return cutout;
}

// Relies on the place having the size of the cutout, padding included.
void paste(const Bitmap& cutout, Bitmap& image, const Rect& place) {
    for (int y = 0; y < place.h; ++y)
        std::copy_n(&cutout.at(0, y), place.w, &image.at(place.x, place.y + y));
}

} // namespace

std::string Atlas::version() {
    return CODE_DIGEST;
}

void Atlas::add(const std::string& name, const Bitmap& picture) {
    if (std::any_of(_regions.begin(), _regions.end(), [&](const Region& region) { return region.name == name; }))
        throw std::runtime_error("the atlas " + _name + " has two pictures named " + name);
    const Rect kept = worthKeeping(picture);
    Bitmap cutout = cutWithPadding(picture, kept);
    // Compares size and pixels with those of the earlier cutouts. Pictures that differ only in
    // their empty borders can thus share one, while each region keeps its own offset and full
    // size.
    const auto index = std::size_t(std::find(_cutouts.begin(), _cutouts.end(), cutout) - _cutouts.begin());
    if (index == _cutouts.size())
        _cutouts.push_back(std::move(cutout));
    _regions.push_back({name, index, kept, picture.width(), picture.height()});
}

Atlas::Sheet Atlas::finish() const {
    std::vector<Rect> sizes;
    for (const Bitmap& cutout : _cutouts)
        sizes.push_back({0, 0, cutout.width(), cutout.height()});
    const std::optional<Arrangement> arrangement = arrange(sizes, LONGEST_SIDE);
    if (!arrangement)
        throw std::runtime_error("the atlas " + _name + " does not fit into " + std::to_string(LONGEST_SIDE) +
                                 " pixels a side");
    Bitmap image(arrangement->width, arrangement->height);
    for (std::size_t i = 0; i < _cutouts.size(); ++i)
        paste(_cutouts[i], image, arrangement->places[i]);
    return {std::move(image), describe(arrangement->places)};
}

std::string Atlas::describe(const std::vector<Rect>& places) const {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("TextureAtlas");
    root.append_attribute("imagePath") = (_name + ".png").c_str();
    for (const Region& region : _regions) {
        const Rect &place = places[region.cutout], &kept = region.kept;
        pugi::xml_node node = root.append_child("region");
        node.append_attribute("name") = region.name.c_str();
        // The place includes the padding, but the region must not: a cutout placed at 10 has its
        // own pixels from 12 on.
        node.append_attribute("x") = place.x + PADDING;
        node.append_attribute("y") = place.y + PADDING;
        node.append_attribute("w") = kept.w;
        node.append_attribute("h") = kept.h;
        // An untrimmed picture is fully described by now. For a trimmed one the engine also needs
        // the original size and where in it the kept part lay.
        if (kept == Rect{0, 0, region.fullWidth, region.fullHeight})
            continue;
        node.append_attribute("fullW") = region.fullWidth;
        node.append_attribute("fullH") = region.fullHeight;
        node.append_attribute("dx") = kept.x;
        node.append_attribute("dy") = kept.y;
    }
    std::ostringstream xml;
    root.print(xml, "  ");
    return std::move(xml).str();
}

} // namespace packer
