// Draws the packs with the engine, to be looked at: a sheet for each family of pictures, and film strips of every
// movement and sequence of the board. The pictures go to build/gallery.
//
// gallery                   everything
// gallery pieces AnimFrogs  only these families and packs; "board" is the board's common animations on their pieces
// gallery --colour=Blue     of what comes in six colours, only this one
#include "Gallery.h"

#include "engine/time/Run.h"

#include <iostream>

using namespace game;

int main(int count, char** arguments) try {
    constexpr std::string_view COLOUR_OPTION = "--colour=";
    Gallery::Choice choice;
    for (const std::string_view argument : std::span(arguments + 1, arguments + count)) {
        if (argument.starts_with(COLOUR_OPTION))
            choice.colour = argument.substr(COLOUR_OPTION.size());
        else if (!argument.starts_with('-'))
            choice.names.emplace(argument);
        else
            throw Error("Usage: gallery [--colour=NAME] [FAMILY | PACK | board]...");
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
