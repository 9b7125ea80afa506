#pragma once

#include "core/util/Printable.h"

#include <array>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

namespace eng {
class Dispatcher;
class XmlNode;
} // namespace eng

namespace game {

/// Every text that the player sees, by token, in the current language.
///
///     LangManager::get("start_lvl_title", 7)   // "Level {0}" gives "Level 7"
///
/// A token may have variants for the login network and the player's gender; they go before the token itself. What
/// the current language lacks comes from the default one.
class LangManager {
public:
    static constexpr const char* DEFAULT_NAME = "default"; ///< no language
    static constexpr const char* RU = "ru";
    static constexpr const char* EN = "en";
    static constexpr const char* FR = "fr";
    static constexpr const char* IT = "it";
    static constexpr const char* PT = "pt";
    static constexpr const char* DE = "de";
    static constexpr const char* ES = "es";
    static constexpr const char* JA = "ja";
    static constexpr const char* WRONG_JA = "jp"; ///< the name of the Japanese file
    static constexpr std::array<std::string_view, 8> VALID_LANGS = {RU, EN, FR, IT, PT, DE, ES, JA};
    static constexpr const char* SUFFIX_GENDER_MALE = "m";
    static constexpr const char* SUFFIX_GENDER_FEMALE = "f";
    static constexpr int MAX_COUNT_ATTEMPTS = 3;

    // Texts.
    /// The finished text, with the arguments in the places {0}, {1}...; "{token}" when there is none.
    template <class... A>
    static std::string get(std::string_view token, const A&... arguments) {
        return getWith(token, std::initializer_list<Printable>{arguments...});
    }
    static std::string getWith(std::string_view token, Printables arguments);
    /// In the current language, or in the named one.
    static bool hasText(std::string_view token, std::string_view lang = {});
    /// Texts that stand for "{name}" in every translation.
    static std::map<std::string, std::string>& globals();

    // Words that depend on a count. `forms` are separated by commas.
    static std::string getPluralForm(int count, std::string_view forms);
    static std::string getPluralFormByKey(int count, std::string_view token);
    static std::string dimensionsDays(int count);
    static std::string dimensionsHour(int count);
    static std::string dimensionsMinutes(int count);

    /// A name or a number with what follows it; Japanese leaves no space between them.
    static std::string joined(std::string_view first, std::string_view rest);

    // Languages. The first one added becomes the current one.
    /// Adds a token file, or merges it into the language of that code.
    static void addLangXML(const XmlNode& file, std::string_view lang);
    /// Downloads and adds the file; ends with LangEvent::LOAD_LANG or LOAD_LANG_ERROR.
    static void loadLang(std::string_view baseUrl, std::string_view lang = EN); ///< nothing here calls it
    static bool hasLang(std::string_view lang);                                 ///< nothing here calls it
    static void switchCurrentLang(std::string_view lang);
    static std::string currentLanguageName();
    static std::string defaultLanguageName(); ///< nothing here calls it
    static void setDefaultLanguage(std::string_view lang = EN);
    /// The device's language: two small letters.
    static std::string sysLanguage();
    /// The selectable language for a stored or wished code: that one, else the device's, else English.
    static std::string validLanguage(std::string_view wish);
    /// The current language as a locale of the social network: "pt_BR".
    static std::string getLanguageForFB();

    // Variants of tokens.
    static void setNetworkSettings(std::string_view network, std::string_view defaultLang = EN);
    static void setUserSettings(bool male = true); ///< nothing here calls it

    /// Where LangEvents are sent.
    static Dispatcher& eventDispatcher();
};

} // namespace game
