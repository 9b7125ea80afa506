#include "app/Arguments.h"
#include "core/config/VersionGame.h"
#include "engine/io/TemporaryFolder.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"

#include <cstdlib>
#include <filesystem>
#include <iostream>

namespace {

namespace fs = std::filesystem;

constexpr const char* TITLE = "Mirel's Potions";
constexpr int WRONG_ARGUMENT = 2;

/// The packs lie in build/data, the program in build/<flavour>/bin.
std::string dataFolder() {
    return fs::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path() / "data";
}

void complain(const std::exception& error) {
    std::cerr << "mirels-potions: " << error.what() << '\n';
}

int play(const game::Arguments& arguments) {
    std::optional<eng::TemporaryFolder> throwaway;
    const eng::Config config{.title = TITLE,
                             .icon = "application/icon.png",
                             .wallpaper = "application/wallpaper.png",
                             .dataDir = dataFolder(),
                             .storageDir = arguments.options.shortcut ? throwaway.emplace().path() : arguments.storage,
                             .servicesFile = arguments.services,
                             .arguments = arguments.forGame};
    bool failed = false;
    const int code = eng::run(config, [&] {
        try {
            game::launch(arguments.options);
        } catch (const std::exception& error) {
            complain(error);
            failed = true;
            eng::app().exit();
        }
    });
    return failed ? EXIT_FAILURE : code;
}

} // namespace

int main(int count, char** words) {
    game::Arguments arguments;
    try {
        arguments = game::Arguments::parse({words + 1, words + count});
    } catch (const std::exception& error) {
        complain(error);
        std::cerr << "Try --help.\n";
        return WRONG_ARGUMENT;
    }
    try {
        if (arguments.help)
            std::cout << game::Arguments::usage();
        else if (arguments.version)
            std::cout << TITLE << ' ' << game::VersionGame::getVersionWithBuild() << '\n';
        else
            return play(arguments);
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        complain(error);
        return EXIT_FAILURE;
    }
}
