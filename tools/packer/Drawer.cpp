/*
 * Draws a batch of pictures in two parallel passes. The first composes each SVG to learn its path
 * in the cache, the second draws those whose file does not exist. The jobs are chosen in between,
 * on the calling thread. In the first pass a job writes only its own element of `files`, which has
 * its full size from the start.
 */
#include "packer/Drawer.h"

#include "packer/Cache.h"
#include "packer/Composer.h"
#include "packer/Rasterizer.h"
#include "packer/Workers.h"

#include <algorithm>
#include <set>

namespace packer {

namespace {

/// Does work on a picture, and names its source when that fails.
template <typename Work>
void workOn(const Picture& picture, Work work) {
    // Whatever derives from std::exception leaves here as a std::runtime_error.
    try {
        work();
    } catch (const std::exception& fault) {
        throw std::runtime_error(picture.source.string() + ": " + fault.what());
    }
}

} // namespace

std::vector<Path> Drawer::draw(const std::vector<Picture>& pictures) {
    std::vector<Path> files(pictures.size());
    onAllCores("Composing pictures", pictures.size(),
               [&](std::size_t i) { workOn(pictures[i], [&] { files[i] = placeOf(pictures[i]); }); });

    std::vector<std::size_t> missing;
    std::set<Path> seen;
    // Equal pictures have the same path, and insert() lets only the first of them through, so the
    // frames that share a moment are drawn once.
    for (std::size_t i = 0; i < files.size(); ++i)
        if (seen.insert(files[i]).second && !std::filesystem::exists(files[i]))
            missing.push_back(i);
    // The large ones first, or one core would paint a background while the others are done.
    const auto area = [&](std::size_t i) { return pictures[i].width * pictures[i].height; };
    std::stable_sort(missing.begin(), missing.end(), [&](std::size_t a, std::size_t b) { return area(a) > area(b); });

    onAllCores("Drawing pictures", missing.size(), [&](std::size_t job) {
        const Picture& picture = pictures[missing[job]];
        workOn(picture, [&] {
            // Composed anew, since the first pass keeps only the path.
            const Bitmap bitmap = rasterize(compose(picture, _art.palette()), picture.width, picture.height);
            writeFile(files[missing[job]], bitmap.toPng());
        });
    });
    _drawn += int(missing.size());
    return files;
}

Path Drawer::placeOf(const Picture& picture) const {
    // The spaces keep the numbers apart, or 12 by 3 and 1 by 23 would both read 123.
    const std::string size = " " + std::to_string(picture.width) + " " + std::to_string(picture.height) + " ";
    return _cache.place(rasterizerVersion() + size + compose(picture, _art.palette()), ".png");
}

} // namespace packer
