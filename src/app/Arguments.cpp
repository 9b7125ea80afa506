#include "app/Arguments.h"

#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/base/Error.h"
#include "state/LaunchVarsHelper.h"
#include "state/ScreenState.h"

#include <algorithm>
#include <charconv>

namespace game {
namespace {

constexpr const char* USAGE = R"(Usage: mirels-potions [OPTION]... [LINK]

  --language=CODE    {languages}
  --asset-host=URL   the server of the configuration; ./play starts one
  --storage=FOLDER   where the progress and the packs are kept
  --services=FILE    a script of the platform's services, in place of the practice ones
  --help, --version

For work on the game, on a save that is thrown away:
  --level N          go to that level
  --screen N         go to the main map (1), the level (2), the mine (5) or Mirel's map (6)

Launch parameters are given as --NAME=VALUE. Escape is the back key.
)";

constexpr int SCREENS[] = {MAIN_SCREEN, GAME_SCREEN, MINE_LOCATION, MIRELWORLD_SCREEN};

/// 0 for what is no number above it.
int positiveNumber(const std::string& text) {
    int number = 0;
    const char* end = text.data() + text.size();
    return std::from_chars(text.data(), end, number).ptr == end ? std::max(number, 0) : 0;
}

Shortcut& shortcutOf(Arguments& arguments) {
    std::optional<Shortcut>& shortcut = arguments.options.shortcut;
    return shortcut ? *shortcut : shortcut.emplace();
}

struct Option {
    std::string_view name;
    /// False for a value that it does not take.
    bool (*take)(Arguments& arguments, const std::string& value);
};

constexpr Option OPTIONS[] = {
    {"language",
     [](Arguments& to, const std::string& code) {
         to.options.language = code;
         return std::ranges::count(LangManager::VALID_LANGS, code) > 0;
     }},
    {"asset-host",
     [](Arguments& to, const std::string& url) {
         to.options.assetHost = url;
         return !containsText(url, "://") || url.starts_with("http://") || url.starts_with("https://");
     }},
    {"storage", [](Arguments& to, const std::string& folder) { return !(to.storage = folder).empty(); }},
    {"services", [](Arguments& to, const std::string& file) { return !(to.services = file).empty(); }},
    {"level", [](Arguments& to, const std::string& n) { return (shortcutOf(to).level = positiveNumber(n)) > 0; }},
    {"screen",
     [](Arguments& to, const std::string& n) {
         return std::ranges::count(SCREENS, shortcutOf(to).screen = positiveNumber(n)) > 0;
     }},
};

} // namespace

std::string Arguments::usage() {
    return replaceAll(USAGE, "{languages}",
                      join({LangManager::VALID_LANGS.begin(), LangManager::VALID_LANGS.end()}, ", "));
}

Arguments Arguments::parse(const std::vector<std::string>& words) {
    Arguments arguments;
    for (auto word = words.begin(); word != words.end(); ++word) {
        const size_t equals = word->find('=');
        const bool hasValue = equals != word->npos;
        const std::string name = word->starts_with("--") ? word->substr(0, equals).substr(2) : "";
        const auto option = std::ranges::find(OPTIONS, name, &Option::name);
        if (*word == "--help" || *word == "-h") {
            arguments.help = true;
        } else if (*word == "--version") {
            arguments.version = true;
        } else if (option != std::end(OPTIONS)) {
            if (!hasValue && word + 1 == words.end())
                throw Error(concat("--", name, " needs a value"));
            const std::string value = hasValue ? word->substr(equals + 1) : *++word;
            if (!option->take(arguments, value))
                throw Error(concat("--", name, " does not take '", value, "'"));
        } else if (word->starts_with('-') ? hasValue && LaunchVarsHelper::isKnown(name) : containsText(*word, "://")) {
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
