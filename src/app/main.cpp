#include "app/Arguments.h"
#include "core/config/VersionGame.h"
#include "engine/io/Companion.h"
#include "engine/io/TemporaryFolder.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

namespace fs = std::filesystem;

constexpr const char* TITLE = "Mirel's Potions";
constexpr int WRONG_ARGUMENT = 2;

fs::path programFolder() {
    return fs::read_symlink("/proc/self/exe").parent_path();
}

/// The packs lie in build/data, the program in build/<flavour>/bin. An installation has the same folders.
std::string dataFolder() {
    return programFolder().parent_path().parent_path() / "data";
}

/// What takes the place of the game's servers.
std::vector<std::string> serverCommand(bool throwaway) {
    std::vector<std::string> command = {programFolder() / "mirel-server", "--end-with-parent"};
    if (throwaway)
        command.push_back("--throwaway");
    return command;
}

void complain(const std::exception& error) {
    std::cerr << "mirels-potions: " << error.what() << '\n';
}

/// For the libraries. Threads that read the environment must not have begun.
void prepareEnvironment() {
    // A proxy would look for the game's server on its own machine.
    const char *usual = std::getenv("no_proxy"), *capital = std::getenv("NO_PROXY");
    const char* others = usual ? usual : capital ? capital : "";
    setenv("no_proxy", (std::string("127.0.0.1,") + others).c_str(), true);

    // Where there is no sound card, ALSA would complain at length. A sound server may still play elsewhere.
    std::string firstCard;
    std::ifstream("/proc/asound/cards") >> firstCard;
    if (firstCard.empty() || firstCard == "---")
        setenv("ALSOFT_DRIVERS", "pipewire,pulse", false);
}

int play(game::Arguments arguments) {
    prepareEnvironment();
    std::optional<eng::Companion> server;
    if (arguments.options.assetHost.empty()) {
        // Without it the game starts as without a network.
        arguments.options.assetHost = server.emplace(serverCommand(arguments.options.shortcut.has_value())).firstLine();
    }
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
