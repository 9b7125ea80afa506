// Draws the packs with the engine, to be looked at: a sheet for each family of pictures, and film strips of every
// movement and sequence of the board. The pictures go to build/gallery.
//
// gallery                   everything
// gallery pieces AnimFrogs  only these families and packs; "board" is the board's common animations on their pieces
// gallery --colour=Blue     of what comes in six colours, only this one
//
// gallery dialogs [--language L] [NAME]...   every dialog and screen, or those whose names begin so, with sample data
// gallery play [--from=S] [--to=S] [--pictures=N] [--cells=X,Y,W,H] [NAME]...   films of real play on the level screen
#include "Gallery.h"

#include "DialogGallery.h"
#include "core/text/LangManager.h"
#include "engine/time/Run.h"
#include "play/PlayGallery.h"

#include <iostream>

using namespace game;

namespace {

constexpr char USAGE[] =
    "Usage: gallery [--colour=NAME] [FAMILY | PACK | board]...\n"
    "       gallery dialogs [--language L] [NAME]...\n"
    "       gallery play [--from=SECONDS] [--to=SECONDS] [--pictures=N] [--cells=X,Y,W,H] [NAME]...";

bool drawDialogs(std::span<char*> arguments) {
    constexpr std::string_view LANGUAGE_OPTION = "--language=";
    DialogGallery gallery{.dataFolder = SOURCE_FOLDER "/build/data", .folder = SOURCE_FOLDER "/build/gallery/dialogs"};
    for (auto next = arguments.begin(); next != arguments.end();) {
        const std::string_view argument = *next++;
        if (argument == "--language" && next != arguments.end())
            gallery.language = *next++;
        else if (argument.starts_with(LANGUAGE_OPTION))
            gallery.language = argument.substr(LANGUAGE_OPTION.size());
        else if (!argument.starts_with('-'))
            gallery.names.emplace(argument);
        else
            throw Error(USAGE);
    }
    if (std::ranges::count(LangManager::VALID_LANGS, gallery.language) == 0)
        throw Error("No such language: " + gallery.language);
    return gallery.draw();
}

Rect cellsFrom(const std::string& value) {
    Rect cells;
    if (std::sscanf(value.c_str(), "%lf,%lf,%lf,%lf", &cells.x, &cells.y, &cells.width, &cells.height) != 4)
        throw Error(USAGE);
    return cells;
}

bool drawPlays(std::span<char*> arguments) {
    PlayGallery gallery{.dataFolder = SOURCE_FOLDER "/build/data", .folder = SOURCE_FOLDER "/build/gallery/play"};
    for (const std::string argument : arguments) {
        const std::string value = argument.substr(argument.find('=') + 1);
        if (argument.starts_with("--from="))
            gallery.from = std::stod(value);
        else if (argument.starts_with("--to="))
            gallery.to = std::stod(value);
        else if (argument.starts_with("--pictures="))
            gallery.pictures = std::max(1, std::stoi(value));
        else if (argument.starts_with("--cells="))
            gallery.cells = cellsFrom(value);
        else if (!argument.starts_with('-'))
            gallery.names.emplace(argument);
        else
            throw Error(USAGE);
    }
    return gallery.draw();
}

} // namespace

int main(int count, char** arguments) try {
    if (count > 1 && std::string_view(arguments[1]) == "dialogs")
        return drawDialogs({arguments + 2, arguments + count}) ? 0 : 1;
    if (count > 1 && std::string_view(arguments[1]) == "play")
        return drawPlays({arguments + 2, arguments + count}) ? 0 : 1;

    constexpr std::string_view COLOUR_OPTION = "--colour=";
    Gallery::Choice choice;
    for (const std::string_view argument : std::span(arguments + 1, arguments + count)) {
        if (argument.starts_with(COLOUR_OPTION))
            choice.colour = argument.substr(COLOUR_OPTION.size());
        else if (!argument.starts_with('-'))
            choice.names.emplace(argument);
        else
            throw Error(USAGE);
    }
    const Run run({.backend = Backend::Offscreen,
                   .scale = 0.01, // nothing is taken from the stage itself
                   .dataDir = SOURCE_FOLDER "/build/data",
                   .storageDir = SOURCE_FOLDER "/build/gallery"});
    return Gallery(SOURCE_FOLDER "/content", choice).draw() ? 0 : 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 2;
}
