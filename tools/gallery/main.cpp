// Draws the packs with the engine, to be looked at: a sheet for each family of pictures, and film strips of every
// movement and sequence of the board. The pictures go to build/gallery.
#include "Gallery.h"

#include "DialogGallery.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangManager.h"
#include "engine/time/Run.h"
#include "play/PlayGallery.h"

#include <algorithm>
#include <iostream>

using namespace game;

namespace {

// Exit code for whatever was thrown; faults in the drawing itself give 1.
constexpr int WRONG_ARGUMENT = 2;

constexpr char USAGE[] = R"(Usage: gallery [--colour=NAME] [FAMILY | PACK | board]...
           everything in the packs, or of what comes in six colours only one; "board" is the board's common animations
       gallery dialogs [--language=CODE] [NAME]...
           every dialog and screen with sample data
       gallery play [--from=SECONDS] [--to=SECONDS] [--pictures=N] [--cells=X,Y,W,H] [NAME]...
           films of real play on the level screen
The beginning of a name is enough. The pictures go to build/gallery.
)";

using Options = std::map<std::string, std::function<void(const std::string&)>>;

/// Throws for an option that is unknown or lacks a good value.
void read(const std::vector<std::string>& words, Choice& choice, const Options& options) try {
    for (size_t i = 0; i < words.size(); ++i) {
        // The value follows the equals sign or is the next word, which is then skipped: "--to=3"
        // and "--to 3" do the same. A word without a dash goes to the choice.
        const size_t equals = words[i].find('=');
        if (!words[i].starts_with('-'))
            choice.add(words[i]);
        else
            options.at(words[i].substr(0, equals))(equals == std::string::npos ? words.at(++i)
                                                                               : words[i].substr(equals + 1));
    }
} catch (const std::logic_error&) {
    // at() throws for an unknown option or a missing value, and std::stod and std::stoi for a bad
    // number. These are all logic errors, so they end here as the usage text.
    throw Error(USAGE);
}

/// Whether all went well.
bool finish(bool isSound, const Choice& choice) {
    // Must come after the drawing, since a beginning becomes known only when Choice::holds() meets
    // a name that has it. A misspelt name makes the result false even if all else was drawn well.
    for (const std::string& name : choice.unknown())
        std::cerr << "Nothing is called " << name << '\n';
    return isSound && choice.unknown().empty();
}

bool drawPacks(const std::vector<std::string>& words) {
    Choice choice;
    std::string colour;
    // Read before the run exists, so a wrong option ends the program before the engine is set up.
    read(words, choice, {{"--colour", [&](const std::string& value) { colour = value; }}});
    const Run run({.backend = Backend::Offscreen,
                   .scale = 0.01, // nothing is taken from the stage itself
                   .dataDir = SOURCE_FOLDER "/build/data",
                   .storageDir = SOURCE_FOLDER "/build/gallery"});
    DimensionManager::init();
    // The gallery refers to this choice rather than copying it, so finish() sees what the drawing
    // has marked.
    return finish(Gallery(SOURCE_FOLDER "/content", choice, colour).draw(), choice);
}

bool drawDialogs(const std::vector<std::string>& words) {
    DialogGallery gallery{.dataFolder = SOURCE_FOLDER "/build/data", .folder = SOURCE_FOLDER "/build/gallery/dialogs"};
    read(words, gallery.samples, {{"--language", [&](const std::string& value) { gallery.language = value; }}});
    // Checked before the drawing starts, because the language becomes part of the path that
    // DialogGallery::draw() creates.
    if (std::ranges::count(LangManager::VALID_LANGS, gallery.language) == 0)
        throw Error("No such language: " + gallery.language);
    return finish(gallery.draw(), gallery.samples);
}

Rect cellsFrom(const std::string& value) {
    Rect cells;
    // All four numbers are needed: "2,2,5,5" is taken, "2,2,5" gives the usage text. The format
    // writes doubles, so the fields of Rect have to be doubles.
    if (std::sscanf(value.c_str(), "%lf,%lf,%lf,%lf", &cells.x, &cells.y, &cells.width, &cells.height) != 4)
        throw Error(USAGE);
    return cells;
}

bool drawPlays(const std::vector<std::string>& words) {
    PlayGallery gallery{.dataFolder = SOURCE_FOLDER "/build/data", .folder = SOURCE_FOLDER "/build/gallery/play"};
    // The options write straight into the gallery, and what they leave out keeps its default. The
    // number of pictures is raised to at least 1, because shoot() divides by it.
    read(words, gallery.plays,
         {{"--from", [&](const std::string& value) { gallery.from = std::stod(value); }},
          {"--to", [&](const std::string& value) { gallery.to = std::stod(value); }},
          {"--pictures", [&](const std::string& value) { gallery.pictures = std::max(1, std::stoi(value)); }},
          {"--cells", [&](const std::string& value) { gallery.cells = cellsFrom(value); }}});
    return finish(gallery.draw(), gallery.plays);
}

} // namespace

int main(int count, char** arguments) try {
    // Leaves out the first argument, which is the program itself.
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0) {
        std::cout << USAGE;
        return 0;
    }
    // The three ways to draw share one signature, so main only picks one; packs are drawn unless
    // the first word says otherwise.
    bool (*draw)(const std::vector<std::string>&) = drawPacks;
    if (!words.empty() && (words[0] == "dialogs" || words[0] == "play")) {
        draw = words[0] == "play" ? drawPlays : drawDialogs;
        // Otherwise the word would be taken for the beginning of a name, and finish() would report
        // it as unknown.
        words.erase(words.begin());
    }
    return draw(words) ? 0 : 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return WRONG_ARGUMENT;
}
