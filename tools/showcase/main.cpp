// showcase                  opens a small scene that uses most of the engine
// showcase --picture=FILE   draws it without a window, three seconds in, as a PNG
#include "Showcase.h"

#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"

#include <fstream>
#include <iostream>

using namespace eng;

namespace {

constexpr std::string_view PICTURE_OPTION = "--picture=";
constexpr double PICTURE_AFTER_MS = 3000;

void openScene() {
    stage().add(make<Showcase>());
    engine().start();
}

void writePicture(const std::string& path) {
    openScene();
    step(PICTURE_AFTER_MS);
    std::ofstream file(path, std::ios::binary);
    if (!(file << asText(encodePng(stage().capture())) << std::flush))
        throw Error("Cannot write " + path);
}

} // namespace

int main(int count, char** arguments) try {
    Config config{.name = "mirels-potions-showcase", .title = "Mirel's Potions", .dataDir = DATA_FOLDER};
    if (count == 1)
        return run(config, openScene);
    const std::string option = arguments[1];
    if (count > 2 || !option.starts_with(PICTURE_OPTION)) {
        const bool isAsked = option == "--help";
        (isAsked ? std::cout : std::cerr) << "Usage: showcase [--picture=FILE]\n";
        return isAsked ? 0 : 2;
    }
    config.backend = Backend::Offscreen;
    bool written = false;
    run(config, [&] {
        writePicture(option.substr(PICTURE_OPTION.size()));
        written = true;
    });
    return written ? 0 : 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
