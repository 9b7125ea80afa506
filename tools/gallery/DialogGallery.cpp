/*
 * Walks a tour of the samples and, as each one is shown, captures the stage, writes the picture at
 * full size and keeps a small copy in memory. When the walk is over, a run of its own lays the
 * copies out on contact sheets. The faults that the walk returns are printed last and decide the
 * result.
 */
#include "DialogGallery.h"

#include "Sheet.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/time/Run.h"
#include "showroom/Tour.h"

#include <filesystem>
#include <fstream>
#include <iostream>

namespace game {
namespace {

constexpr Color BACKGROUND = 0x3E6B4F; ///< where the map would be
constexpr int TILE_WIDTH = 270;
constexpr int TILE_HEIGHT = 480;
constexpr int COLUMNS = 6;
constexpr int ROWS = 3;

struct Picture {
    std::string name;
    Bitmap small;
};

Bitmap photograph() {
    const auto background = make<Quad>(stage().width(), stage().height(), BACKGROUND);
    // Index 0 puts it behind all that is already on the stage; it is disposed of before the tour
    // goes on.
    stage().addAt(background, 0);
    const Bitmap picture = stage().capture();
    background->dispose();
    return picture;
}

void writePng(const std::string& path, const Bitmap& picture) {
    const Bytes png = encodePng(picture);
    std::ofstream(path, std::ios::binary) << asText(png);
    std::cout << path << '\n';
}

/// By halves, so that no pixel is skipped.
Bitmap shrunk(const Bitmap& picture) {
    // The result is 270 to 539 wide, unless the picture was narrower to begin with: 1080 becomes
    // 540 and then 270, while 1000 stops at 500. Sheet::addTile does the rest of the shrinking.
    if (picture.width() < 2 * TILE_WIDTH)
        return picture;
    Bitmap half(picture.width() / 2, picture.height() / 2);
    half.draw(picture, 0, 0, half.width(), half.height());
    return shrunk(half);
}

void writeSheets(const std::vector<Picture>& pictures, const std::string& folder) {
    // Its storage is where Sheet::write puts the files, so the sheets land beside the single
    // pictures.
    const Run run({.backend = Backend::Offscreen, .scale = 0.01, .storageDir = folder});
    Sheet sheet(COLUMNS, TILE_WIDTH, TILE_HEIGHT);
    for (size_t index = 0; index < pictures.size(); ++index) {
        sheet.addCaption(pictures[index].name);
        sheet.addTile(make<Image>(make<Texture>(pictures[index].small)));
        // A sheet is full with 18 tiles, and the second condition writes the last one, however few
        // it has. Of 20 pictures, index 17 writes sheet-1 and index 19 writes sheet-2.
        if ((index + 1) % (COLUMNS * ROWS) == 0 || index + 1 == pictures.size())
            sheet.write("sheet-" + std::to_string(index / (COLUMNS * ROWS) + 1));
    }
}

} // namespace

bool DialogGallery::draw() const {
    const std::string target = folder + "/" + language;
    std::filesystem::create_directories(target);
    std::vector<Picture> pictures;
    const Tour tour{
        .config = {.backend = Backend::Offscreen, .dataDir = dataFolder, .storageDir = target + "/.storage"},
        .language = language,
        .chosen = [this](const std::string& name) { return samples.holds(name); },
        .onShown =
            [&](const std::string& name) {
                const Bitmap picture = photograph();
                writePng(target + "/" + name + ".png", picture);
                pictures.push_back({name, shrunk(picture)});
            }};
    const Inspection::Faults faults = tour.walk();
    writeSheets(pictures, target);
    for (const std::string& fault : faults)
        std::cerr << fault << '\n';
    return faults.empty();
}

} // namespace game
