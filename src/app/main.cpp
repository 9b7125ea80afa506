#include "app/Application.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"

#include <charconv>
#include <filesystem>
#include <iostream>

namespace {

constexpr const char* USAGE = "Usage: mirels-potions [--level N] [--language=ru|en|fr|it|pt|de|es|ja]\n";

/// The packs lie in build/data, the program in build/<flavour>/bin.
std::string dataFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path() / "data";
}

/// None when the arguments make no sense.
std::optional<int> firstLevel(const std::vector<std::string>& arguments) {
    int level = game::Application::FIRST_LEVEL;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        if (argument->starts_with("--language="))
            continue;
        if (*argument != "--level" || ++argument == arguments.end())
            return std::nullopt;
        const char* end = argument->data() + argument->size();
        if (std::from_chars(argument->data(), end, level).ptr != end)
            return std::nullopt;
    }
    return level;
}

} // namespace

int main(int count, char** arguments) try {
    const eng::Config config{
        .title = "Mirel's Potions", .dataDir = dataFolder(), .arguments = {arguments + 1, arguments + count}};
    const std::optional<int> level = firstLevel(config.arguments);
    if (!level) {
        std::cerr << USAGE;
        return 2;
    }

    bool launched = false;
    const int code = eng::run(config, [&] {
        try {
            launched = game::Application::launch(*level);
        } catch (const std::exception& error) {
            std::cerr << error.what() << '\n';
            eng::app().exit();
        }
    });
    return launched ? code : 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
