/*
 * Loads small language files into LangManager and checks lookup, plural forms, durations, language
 * choice and remote loading. The fixture collects logged errors and language events as plain
 * strings, so a test can compare what was returned with what was reported, and in which order.
 * Most tests go through speak(), which adds a file and then makes its language current. The order
 * matters, because switching to a language that has not been loaded does nothing.
 */
#include "core/text/LangManager.h"

#include "core/log/HelpFunctions.h"
#include "core/log/SimpleLogger.h"
#include "core/text/FontManager.h"
#include "core/text/LangEvent.h"
#include "core/util/Utils.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Xml.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre, testing::FieldsAre, testing::StartsWith;
using Tokens = std::vector<std::pair<const char*, const char*>>;

class Texts : public kit::EngineTest {
protected:
    Texts() {
        // Both handlers capture the fixture and append to its lists, so events and errors from any
        // step of a test are kept in the order they occurred.
        SimpleLogger::overrideLogMethod("e", [this](Printables line) { errors.push_back(joined(line)); });
        for (const char* type :
             {LangEvent::UPDATE, LangEvent::CHANGE_LANG, LangEvent::LOAD_LANG, LangEvent::LOAD_LANG_ERROR})
            LangManager::eventDispatcher().on(
                type, nullptr, [this](LangEvent& event) { events.push_back(event.type + " " + event.lang); });
    }

    // Calling it again for the current language adds tokens without a change of language. The
    // texts go into the XML as they are, so they must not contain markup characters.
    static void speak(const char* lang, const Tokens& tokens = {}) {
        std::string file;
        for (const auto& [token, text] : tokens)
            file += concat("<", token, ">", text, "</", token, ">");
        LangManager::addLangXML(parseXml("<text>" + file + "</text>"), lang);
        LangManager::switchCurrentLang(lang);
    }

    std::vector<std::string> errors;
    std::vector<std::string> events;
};

TEST_F(Texts, PlacesAreFilledInOnePass) {
    speak("en", {{"beat", " {0} beat {1}\\nat {game}, {0}! {2} {01} {x} { "}});
    LangManager::globals()["game"] = "Potions";
    // An inserted argument is not scanned again, so the "{1}\\n{game}" passed for {0} comes out
    // untouched, while the same marks in the file's text are replaced. {2} has no argument, {01}
    // is not a valid index and {x} is no known global, so they stay as written. Spaces at both
    // ends of the text are trimmed.
    EXPECT_EQ(LangManager::get("beat", "{1}\\n{game}", 7.5),
              "{1}\\n{game} beat 7.5\nat Potions, {1}\\n{game}! {2} {01} {x} {");
    EXPECT_THAT(LangManager::get("beat"), StartsWith("{0} beat {1}\n"));
}

TEST_F(Texts, MissingTokensFallBackButEmptyOnesDoNot) {
    // No language is current yet, so the token comes back in braces and no error is logged, as the
    // list at the end shows.
    EXPECT_EQ(LangManager::get("early"), "{early}");
    LangManager::setNetworkSettings("no");
    speak("en", {{"english", "Play"}, {"empty", "Quit"}});
    speak("ru", {{"empty", ""}});
    EXPECT_EQ(LangManager::get("english"), "Play");
    EXPECT_EQ(LangManager::get("empty"), "{empty}");
    EXPECT_EQ(LangManager::get("nowhere"), "{nowhere}");
    // One error is logged for each language that lacks the token: english is missing in ru alone,
    // nowhere in both ru and en. An empty text counts as found, so it logs nothing and does not
    // fall back to "Quit".
    EXPECT_THAT(errors, ElementsAre("Bad Token [english]", "Bad Token [nowhere]", "Bad Token [nowhere]"));
}

TEST_F(Texts, EachVariantGoesBeforeTheMoreGeneralOnes) {
    LangManager::setNetworkSettings("fbm");
    LangManager::setUserSettings(false);
    // The list runs from the general token to the most specific, so each newcomer has to win over
    // those before it.
    for (const char* variant : {"hi", "hi_f", "hi_fbm", "hi_fbm_f", "fbm_hi"}) {
        speak("en", {{variant, variant}});
        EXPECT_EQ(LangManager::get("hi"), variant);
    }
    // The first file makes en current, which is a change; the other four arrive while it is
    // current and are updates.
    EXPECT_THAT(events, ElementsAre("change en", "update en", "update en", "update en", "update en"));
}

TEST_F(Texts, PluralFormsAndDurationWords) {
    const int counts[] = {0, 1, 2, 5, 11, 12, 21, 102, 111};
    // Each letter is the form picked for the count at the same position. In ru the last two digits
    // go before the last one: 21 takes a like 1, but 11 and 111 take c, and 102 takes b like 2.
    const Tokens rules = {{"ru", "cabcccabc"}, {"en", "aabbbbbbb"}, {"de", "babbbbbbb"}, {"fr", "aaaaaaaaa"}};
    for (const auto& [lang, expected] : rules) {
        speak(lang);
        std::string forms;
        for (const int count : counts)
            forms += LangManager::getPluralForm(count, "a,b,c");
        EXPECT_EQ(forms, expected) << lang;
    }

    speak("ru");
    // A single form serves for all counts, even 5, which would take the third. An empty form that
    // is needed gives the error text instead.
    EXPECT_EQ(LangManager::getPluralForm(5, "a"), "a");
    EXPECT_EQ(LangManager::getPluralForm(2, ",,c"), "Unknown Plural Form!");
    // No tokens are loaded, so the chosen token name comes back in braces. The sign is ignored:
    // -102 is treated as 102. Mind that the tokens are paired differently: for days the plain
    // plural belongs to the third form, for minutes to the second.
    EXPECT_EQ(LangManager::dimensionsDays(112), "{duration_days}");
    EXPECT_EQ(LangManager::dimensionsDays(-102), "{duration_day_rod}");
    EXPECT_EQ(LangManager::dimensionsMinutes(3), "{duration_minutes}");
    EXPECT_EQ(LangManager::dimensionsMinutes(5), "{duration_minute_rod}");
    speak("en");
    EXPECT_EQ(LangManager::dimensionsHour(21), "{duration_hour}");
    EXPECT_EQ(LangManager::dimensionsHour(11), "{duration_hours}");
    EXPECT_EQ(LangManager::joined("2", "hours"), "2 hours");
    speak("ja");
    EXPECT_EQ(LangManager::dimensionsHour(1), "時間");
    EXPECT_EQ(LangManager::joined("2", "時間"), "2時間");
}

TEST_F(Texts, DurationsShowTheirTwoLargestUnits) {
    speak("en", {{"duration_day_short", "{0}d"},
                 {"duration_hour_short", "{0}h"},
                 {"duration_minute_short", "{0}m"},
                 {"duration_second_short", "{0}s"}});
    // The second field is the size in seconds of the smaller unit shown, so 90061 = 1d 1h 1m 1s
    // gives 3600. With zero, seconds stand alone.
    EXPECT_THAT(Utils::formatRoundedTime(90'061), FieldsAre("1d 1h", 3600));
    EXPECT_THAT(Utils::formatRoundedTime(3600), FieldsAre("1h 0m", 60));
    EXPECT_THAT(Utils::formatRoundedTime(61), FieldsAre("1m 1s", 1));
    EXPECT_THAT(Utils::formatRoundedTime(0), FieldsAre("0s", 1));
    // Hours do not roll over into days here: 90125 seconds are 25 hours and 125 seconds, shown as
    // 2 minutes.
    EXPECT_EQ(HelpFunctions::getSimpleTimeString(90'125), "25h 2m");
    EXPECT_EQ(HelpFunctions::getSimpleTimeString(59), "0m 59s");
}

TEST_F(Texts, OnlyValidAndLoadedLanguagesAreChosen) {
    services().setFact("language", "de");
    EXPECT_EQ(LangManager::validLanguage("ko"), "de");
    services().setFact("language", "ko");
    EXPECT_EQ(LangManager::validLanguage(""), "en");
    // "jp" is accepted as another spelling of ja. The switch to fr that follows is ignored because
    // fr was never loaded, hence the single event below.
    speak(LangManager::validLanguage("jp").c_str());
    LangManager::switchCurrentLang("fr");
    EXPECT_STREQ(FontManager::defaultFont(), FontManager::FONT_ASIAN);
    EXPECT_EQ(LangManager::getLanguageForFB(), "ja_JP");
    EXPECT_THAT(events, ElementsAre("change ja"));
}

TEST_F(Texts, ARemoteFileIsRequestedAtMostThreeTimes) {
    std::vector<HttpReply> replies = {{.never = true},
                                      {.body = toBytes("<text>")},
                                      {.status = 404},
                                      {.error = 2},
                                      {.body = toBytes("<text><play>Jouer</play></text>")}};
    // The call is already in the log when this runs, so size minus one is its own index. The first
    // load uses up the silent, the malformed and the 404 reply, then gives up; the second starts
    // with a new allowance and succeeds on its second try.
    http().route("https://static.test/", [&](const HttpCall&) { return replies.at(http().log().size() - 1); });
    LangManager::loadLang("https://static.test/", "fr");
    step(60'000);
    EXPECT_EQ(http().log().size(), 3u);
    EXPECT_EQ(http().log()[0].url, "https://static.test/fr.xml?4100300100");

    LangManager::loadLang("https://static.test/", "fr");
    step(60'000);
    EXPECT_EQ(LangManager::get("play"), "Jouer");
    EXPECT_THAT(events, ElementsAre("load_lang_error fr", "change fr", "load_lang fr"));
}

} // namespace
} // namespace game
