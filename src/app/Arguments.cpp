#include "app/Arguments.h"

#include "core/text/LangManager.h"
#include "core/util/Printable.h"
#include "core/util/Texts.h"
#include "engine/base/Error.h"
#include "state/LaunchVarsHelper.h"

#include <algorithm>
#include <charconv>
#include <fstream>

namespace game {
namespace {

/// Behind an option's name stands what it takes: choices, ranges of numbers or, in capitals, what it is. `play` reads
/// these lines too, and refuses what is wrong before anything is built.
constexpr const char* USAGE = R"(Usage: ./play [OPTION]... [LINK], or for an installed game: mirels-potions ...

  --language={languages}
  --asset-host=URL         the server of the configuration, in place of one that the game starts
  --storage=FOLDER         where the progress and the packs are kept
  --services=FILE          a script of the platform's services, in place of the practice ones
  --help, --version

For work on the game, on a save that is thrown away:
  --level=1001-1120|1-240  go to that level of Mirel's map, or of the first world
  --screen=1|2|6           go to the first world's map, the level or Mirel's map

Launch parameters are given as --NAME=VALUE. Escape is the back key, and F11 fills the screen.
)";

Shortcut& shortcutOf(Arguments& arguments) {
    std::optional<Shortcut>& shortcut = arguments.options.shortcut;
    return shortcut ? *shortcut : shortcut.emplace();
}

/// −1 for what is no number.
int numberIn(std::string_view text) {
    int number = -1;
    return std::from_chars(text.begin(), text.end(), number).ptr == text.end() ? number : -1;
}

struct Option {
    std::string_view name;
    void (*take)(Arguments& arguments, const std::string& value);
};

constexpr Option OPTIONS[] = {
    {"--language", [](Arguments& to, const std::string& code) { to.options.language = code; }},
    {"--asset-host", [](Arguments& to, const std::string& url) { to.options.assetHost = url; }},
    {"--storage", [](Arguments& to, const std::string& folder) { to.storage = folder; }},
    {"--services", [](Arguments& to, const std::string& file) { to.services = file; }},
    {"--level", [](Arguments& to, const std::string& number) { shortcutOf(to).level = numberIn(number); }},
    {"--screen", [](Arguments& to, const std::string& number) { shortcutOf(to).screen = numberIn(number); }},
};

bool isChoice(std::string_view choice, const std::string& value) {
    if (choice == "URL")
        return !containsText(value, "://") || value.starts_with("http://") || value.starts_with("https://");
    if (choice == "FILE")
        return std::ifstream(value).good();
    if (choice == "FOLDER")
        return !value.empty();
    const size_t dash = choice.find('-');
    if (dash == choice.npos)
        return choice == value;
    const int number = numberIn(value);
    return number >= numberIn(choice.substr(0, dash)) && number <= numberIn(choice.substr(dash + 1));
}

bool takes(std::string_view option, const std::string& value) {
    const std::string usage = Arguments::usage();
    std::string_view choices = usage;
    choices.remove_prefix(choices.find(concat(option, "=")) + option.size() + 1);
    return std::ranges::any_of(split(choices.substr(0, choices.find_first_of(" \n")), '|'),
                               [&](std::string_view choice) { return isChoice(choice, value); });
}

} // namespace

std::string Arguments::usage() {
    return replaceAll(USAGE, "{languages}",
                      join({LangManager::VALID_LANGS.begin(), LangManager::VALID_LANGS.end()}, "|"));
}

Arguments Arguments::parse(const std::vector<std::string>& words) {
    Arguments arguments;
    for (auto word = words.begin(); word != words.end(); ++word) {
        const size_t equals = word->find('=');
        const bool hasValue = equals != word->npos;
        const std::string name = word->substr(0, equals);
        const auto option = std::ranges::find(OPTIONS, name, &Option::name);
        if (*word == "--help" || *word == "-h") {
            arguments.help = true;
        } else if (*word == "--version") {
            arguments.version = true;
        } else if (option != std::end(OPTIONS)) {
            if (!hasValue && word + 1 == words.end())
                throw Error(concat(name, " needs a value"));
            const std::string value = hasValue ? word->substr(equals + 1) : *++word;
            if (!takes(name, value))
                throw Error(concat(name, " does not take '", value, "'"));
            option->take(arguments, value);
        } else if (word->starts_with("--") ? hasValue && LaunchVarsHelper::isKnown(name.substr(2))
                                           : containsText(*word, "://") && !word->starts_with('-')) {
            arguments.forGame.push_back(*word);
        } else {
            throw Error(concat("unknown argument '", *word, "'"));
        }
    }
    if (arguments.options.shortcut && !arguments.storage.empty())
        throw Error("--storage does not go with --level or --screen, which would overwrite its progress");
    arguments.options.practice = arguments.services.empty();
    return arguments;
}

} // namespace game
