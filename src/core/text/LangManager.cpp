/*
 * Keeps the loaded languages and turns tokens into finished text. getWith searches the current
 * language and then the default one, trying the variants of the token in each, and fills in line
 * breaks, globals and arguments in that order. addLangXML fills the languages and makes the first
 * one current. All of it shares one Languages state, which is also the dispatcher for the language
 * events.
 */
#include "core/text/LangManager.h"

#include "core/config/VersionGame.h"
#include "core/log/SimpleLogger.h"
#include "core/text/LangData.h"
#include "core/text/LangEvent.h"
#include "core/text/LangLoader.h"
#include "core/util/Texts.h"
#include "engine/base/Dispatcher.h"
#include "engine/base/RunState.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/Xml.h"
#include "engine/services/Services.h"

#include <algorithm>
#include <charconv>
#include <deque>

namespace game {
namespace {

struct Languages : Dispatcher {
    LangData* find(std::string_view lang) {
        const auto found = std::ranges::find(loaded, lang, &LangData::langName);
        return found == loaded.end() ? nullptr : &*found;
    }

    std::deque<LangData> loaded; ///< keeps its items in place, for `current`
    // Null until the first language is added; lookUp and hasText allow for that.
    const LangData* current = nullptr;
    std::string defaultName = LangManager::DEFAULT_NAME;
    std::string network;
    std::string gender;
    std::map<std::string, std::string> globals;
};

Languages& languages() {
    return runState<Languages>();
}

/// The names under which a token's text may stand, the most special first.
std::vector<std::string> variantsOf(std::string_view token) {
    const std::string& network = languages().network;
    const std::string& gender = languages().gender;
    // With network "net", gender "m" and token "title" the order is net_title, title_net_m,
    // title_net, title_m, title. Without network and gender only the token itself is tried.
    std::vector<std::string> names;
    if (!network.empty()) {
        names.push_back(concat(network, "_", token));
        if (!gender.empty())
            names.push_back(concat(token, "_", network, "_", gender));
        names.push_back(concat(token, "_", network));
    }
    if (!gender.empty())
        names.push_back(concat(token, "_", gender));
    names.emplace_back(token);
    return names;
}

const std::string* lookUp(const LangData* language, std::string_view token) {
    if (!language)
        return nullptr;
    for (const std::string& name : variantsOf(token)) {
        if (const auto found = language->langData.find(name); found != language->langData.end())
            return &found->second;
    }
    // Logged for each language that lacks the token, so a text found only in the default language
    // still leaves one entry.
    SimpleLogger::e(concat("Bad Token [", token, "]"));
    return nullptr;
}

/// In one pass, so that a player's name with "{1}" in it stays as it is.
std::string withArguments(std::string_view text, Printables arguments) {
    std::string result;
    for (size_t brace; (brace = text.find('{')) != text.npos;) {
        result += text.substr(0, brace);
        text.remove_prefix(brace);
        // Stays 0 when no number follows the brace; the comparison with the whole place below then
        // rejects anything but a real "{0}".
        size_t index = 0;
        std::from_chars(text.data() + 1, text.data() + text.size(), index);
        const std::string place = concat("{", index, "}");
        // With two arguments "{1}" is replaced. For "{2}", "{01}" or "{name}" only the brace is
        // copied, and the search goes on right behind it.
        const bool isPlace = index < arguments.size() && text.starts_with(place);
        result += isPlace ? arguments[index].text() : "{";
        text.remove_prefix(isPlace ? place.size() : 1);
    }
    return result.append(text);
}

bool isValid(std::string_view lang) {
    return std::ranges::count(LangManager::VALID_LANGS, lang) > 0;
}

} // namespace

std::string LangManager::getWith(std::string_view token, Printables arguments) {
    const std::string* found = lookUp(languages().current, token);
    if (!found && languages().defaultName != DEFAULT_NAME)
        found = lookUp(languages().find(languages().defaultName), token);
    // An empty text in the current language ends here as "{token}"; it does not send the search on
    // to the default language.
    if (!found || found->empty())
        return concat("{", token, "}");
    std::string text = replaceAll(*found, "\\n", "\n");
    // Globals go in before the arguments, so a "{name}" inside an argument is left alone, while a
    // "{0}" inside a global's value is still filled.
    for (const auto& [name, value] : globals())
        text = replaceAll(text, "{" + name + "}", value);
    return withArguments(text, arguments);
}

// Stricter than getWith: it looks for the exact token, without variants and without turning to the
// default language. A token whose text is empty still counts.
bool LangManager::hasText(std::string_view token, std::string_view lang) {
    const LangData* language = lang.empty() ? languages().current : languages().find(lang);
    return language && language->langData.contains(std::string(token));
}

std::map<std::string, std::string>& LangManager::globals() {
    return languages().globals;
}

void LangManager::addLangXML(const XmlNode& file, std::string_view lang) {
    SimpleLogger::i("[LangManager]::addLangXML:", lang);
    LangData* known = languages().find(lang);
    LangData& language = known ? *known : languages().loaded.emplace_back(LangData{std::string(lang)});
    // A token that the language already has takes the text of the newer file; tokens missing from
    // that file keep theirs.
    for (const XmlNode& token : file.children())
        language.langData[token.name()] = token.text();
    // A newly added language sends no UPDATE; if it is the first one, the switch below sends
    // CHANGE_LANG.
    if (known)
        eventDispatcher().dispatch(LangEvent(LangEvent::UPDATE, lang));
    if (!languages().current)
        switchCurrentLang(lang);
}

void LangManager::loadLang(std::string_view baseUrl, std::string_view lang) {
    const std::string url = VersionGame::doAntiCache(concat(baseUrl, lang, ".xml"));
    SimpleLogger::i(concat("[LangManager]::loadLang - Language: ", lang, ", url: ", url));
    make<LangLoader>(url, std::string(lang));
}

bool LangManager::hasLang(std::string_view lang) {
    return languages().find(lang);
}

void LangManager::switchCurrentLang(std::string_view lang) {
    const LangData* language = languages().find(lang);
    // An unknown language is ignored, and choosing the current one again sends no event.
    if (language && std::exchange(languages().current, language) != language)
        eventDispatcher().dispatch(LangEvent(LangEvent::CHANGE_LANG, lang));
}

std::string LangManager::currentLanguageName() {
    return languages().current ? languages().current->langName : DEFAULT_NAME;
}

std::string LangManager::defaultLanguageName() {
    return languages().defaultName;
}

void LangManager::setDefaultLanguage(std::string_view lang) {
    SimpleLogger::i("[LangManager]::setDefaultLanguage", lang);
    // Only the name is stored. Until that language has been added, the search for a fallback finds
    // nothing.
    languages().defaultName = lang;
}

std::string LangManager::sysLanguage() {
    const std::string language = services().device().language;
    // "pt-BR" becomes "pt".
    return language.empty() ? EN : lower(language.substr(0, 2));
}

std::string LangManager::validLanguage(std::string_view wish) {
    if (wish == WRONG_JA)
        return JA;
    if (isValid(wish))
        return std::string(wish);
    // With the wish "zh", a device set to "de-DE" gives "de", and one set to "zh-CN" gives "en".
    return isValid(sysLanguage()) ? sysLanguage() : EN;
}

std::string LangManager::getLanguageForFB() {
    constexpr std::string_view LOCALES[] = {"ru_RU", "en_US", "de_DE", "fr_FR", "it_IT", "ja_JP", "pt_BR", "es_ES"};
    // Compares only the counts, so a new language without a locale stops the build, but a wrong
    // code does not.
    static_assert(std::size(LOCALES) == VALID_LANGS.size(), "a language has no locale");
    for (const std::string_view locale : LOCALES) {
        if (locale.substr(0, 2) == currentLanguageName())
            return std::string(locale);
    }
    // Reached when no locale begins with the current name, as with "default" before a language is
    // added.
    return {};
}

void LangManager::setNetworkSettings(std::string_view network, std::string_view defaultLang) {
    setDefaultLanguage(defaultLang);
    languages().network = network;
}

void LangManager::setUserSettings(bool male) {
    // Until this runs the gender is empty, and variantsOf offers no gender variants.
    languages().gender = male ? SUFFIX_GENDER_MALE : SUFFIX_GENDER_FEMALE;
}

Dispatcher& LangManager::eventDispatcher() {
    return languages();
}

} // namespace game
