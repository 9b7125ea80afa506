// The part of LangManager that chooses words by a count.
#include "core/log/SimpleLogger.h"
#include "core/text/LangManager.h"
#include "core/util/Printable.h"
#include "core/util/Texts.h"
#include "engine/formats/Unicode.h"

#include <cmath>
#include <cstdlib>

namespace game {
namespace {

struct DurationWords {
    const char* one;
    const char* many;
    const char* russianFew; ///< 2 to 4
    const char* russianMany;
    const char* japanese; ///< the word itself; the others are tokens
};

constexpr DurationWords DAYS = {"duration_day", "duration_days", "duration_day_rod", "duration_days", "日"};
constexpr DurationWords HOURS = {"duration_hour", "duration_hours", "duration_hour_rod", "duration_hours", "時間"};
constexpr DurationWords MINUTES = {"duration_minute_vin", "duration_minutes", "duration_minutes", "duration_minute_rod",
                                   "分"};

size_t russianForm(int count) {
    const int last = count % 10;
    const bool teen = count % 100 / 10 == 1;
    if (teen || last < 1 || last > 4)
        return 2;
    return last == 1 ? 0 : 1;
}

size_t pluralIndex(std::string_view lang, int count) {
    if (lang == LangManager::RU)
        return russianForm(count);
    if (lang == LangManager::EN)
        return count < 2 ? 0 : 1;
    if (lang == LangManager::DE || lang == LangManager::IT || lang == "mn")
        return count == 1 ? 0 : 1;
    return 0;
}

/// Every language goes by the last digits, as Russian does: 21 is singular in English too.
std::string durationWord(const DurationWords& words, int count) {
    const std::string lang = LangManager::currentLanguageName();
    if (lang == LangManager::JA)
        return words.japanese;
    const size_t form = russianForm(std::abs(count % 100));
    // The texts for days have a place for the number, which stays empty here.
    const auto word = [](const char* token) { return std::string(trimmed(LangManager::get(token, ""))); };
    if (form == 0)
        return word(words.one);
    if (lang != LangManager::RU)
        return word(words.many);
    return word(form == 1 ? words.russianFew : words.russianMany);
}

} // namespace

std::string LangManager::getPluralForm(int count, std::string_view forms) {
    const std::vector<std::string_view> words = split(forms, ',');
    const size_t index = pluralIndex(currentLanguageName(), count);
    if (index < words.size() && !words[index].empty())
        return std::string(words[index]);
    SimpleLogger::i("[LangManager] Undefined Plural Form Index", index, "From", forms);
    return std::string(words.front().empty() ? "Unknown Plural Form!" : words.front());
}

std::string LangManager::getPluralFormByKey(int count, std::string_view token) {
    return getPluralForm(count, get(token));
}

std::string LangManager::dimensionsDays(int count) {
    return durationWord(DAYS, count);
}

std::string LangManager::dimensionsHour(int count) {
    return durationWord(HOURS, count);
}

std::string LangManager::dimensionsMinutes(int count) {
    return durationWord(MINUTES, count);
}

std::string LangManager::joined(std::string_view first, std::string_view rest) {
    return concat(first, currentLanguageName() == JA ? "" : " ", rest);
}

} // namespace game
