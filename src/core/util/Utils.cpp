#include "core/util/Utils.h"

#include "core/text/LangManager.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/UrlEncoding.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

bool isContainer(const Value& value) {
    return value.isObject() || value.isList();
}

Value merged(Value target, const Value& source, Utils::Merge merge);

/// What the target holds under a key once the source's value has been copied over the present one.
Value copiedOver(const Value& present, const Value& value, Utils::Merge merge) {
    if (merge == Utils::Merge::Shallow || !isContainer(value))
        return value;
    const Value fresh = value.isList() ? Value::list() : Value::object();
    return merged(present.type() == value.type() ? present : fresh, value, merge);
}

Value merged(Value target, const Value& source, Utils::Merge merge) {
    const auto copy = [&](const auto& key, const Value& value) {
        if (!value.isUndefined() && !value.isSame(target))
            target.set(key, copiedOver(target[key], value, merge));
    };
    for (const Value::Entry& entry : source.entries())
        copy(entry.key, entry.value);
    for (size_t index = 0; source.isList() && index < source.size(); ++index) {
        if (target.isList())
            copy(index, source[index]);
        else
            copy(std::to_string(index), source[index]);
    }
    return target;
}

int decimalsOf(double number) {
    const std::string digits = text(number);
    const size_t point = digits.find('.');
    return point == digits.npos ? 0 : static_cast<int>(digits.size() - point - 1);
}

/// Divides by the scale instead of multiplying by the step, so that the result prints without a tail of noise.
double roundedTo(double value, double decimals) {
    const double scale = std::pow(10, decimals);
    return roundHalfUp(value * scale) / scale;
}

} // namespace

int Utils::randRange(int min, int max) {
    return toInt32(min + std::floor(random() * (static_cast<double>(max) - min + 1)));
}

double Utils::random() {
    return eng::random();
}

int Utils::randomSort() {
    return randRange(-1, 1);
}

int Utils::randomSortNoRandomSeed() {
    return random() < 0.5 ? -1 : 1;
}

std::string Utils::randomString(size_t length) {
    std::string result(length, ' ');
    std::generate(result.begin(), result.end(), randomChar);
    return result;
}

char Utils::randomChar() {
    constexpr std::string_view ALPHABET = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    return ALPHABET[randRange(0, static_cast<int>(ALPHABET.size()) - 1)];
}

Value Utils::toArray(const Value& data) {
    if (data.isNone())
        return nullptr;
    if (data.isList())
        return data;
    Value values = Value::list();
    for (const Value::Entry& entry : data.entries())
        values.push(entry.value);
    return values;
}

Value Utils::toKeysArray(const Value& data) {
    if (data.isNone())
        return nullptr;
    if (!data.isList())
        return Value::listOf(data.keys());
    Value indices = Value::list();
    for (size_t index = 0; index < data.size(); ++index)
        indices.push(index);
    return indices;
}

Value Utils::extend(Value target, std::initializer_list<Value> sources, Merge merge) {
    if (!isContainer(target))
        target = Value::object();
    for (const Value& source : sources)
        merged(target, source, merge);
    return target;
}

std::vector<std::string>& Utils::sortLongToShort(std::vector<std::string>& texts) {
    std::stable_sort(texts.begin(), texts.end(),
                     [](const auto& a, const auto& b) { return utf16Length(a) > utf16Length(b); });
    return texts;
}

std::string Utils::zeroPad(const Printable& value, int width) {
    const std::string digits = value.text();
    return std::string(std::max(0, width - static_cast<int>(utf16Length(digits))), '0') + digits;
}

Value Utils::parseURLParams(std::string_view url) {
    Value params = Value::object();
    const std::string_view query = url.substr(url.rfind('?') + 1);
    for (size_t start = query.find_first_not_of("&="); start != query.npos;) {
        const size_t end = query.find('&', start);
        const std::string_view pair = query.substr(start, end - start);
        const size_t equals = pair.find('=');
        const std::string_view value = equals == pair.npos ? "" : pair.substr(equals + 1);
        params.set(decodeComponent(pair.substr(0, equals), true), decodeComponent(value, true));
        start = query.find_first_not_of("&=", end);
    }
    return params;
}

Utils::RoundedTime Utils::formatRoundedTime(int64_t seconds) {
    const int64_t days = seconds / 86400;
    const int64_t hours = seconds / 3600 % 24;
    const int64_t minutes = seconds / 60 % 60;
    const auto dayText = [&] { return LangManager::get("duration_day_short", days); };
    const auto hourText = [&] { return LangManager::get("duration_hour_short", hours); };
    const auto minuteText = [&] { return LangManager::get("duration_minute_short", minutes); };
    const auto secondText = [&] { return LangManager::get("duration_second_short", seconds % 60); };
    if (days > 0)
        return {LangManager::joined(dayText(), hourText()), 3600};
    if (hours > 0)
        return {LangManager::joined(hourText(), minuteText()), 60};
    if (minutes > 0)
        return {LangManager::joined(minuteText(), secondText()), 1};
    return {secondText(), 1};
}

double Utils::createPreviousPrice(double price, double discount) {
    constexpr double SMALLEST_DISCOUNT = -0.01;
    price = std::max(price, 0.0);
    // Nothing that is free, and no discount of all the price, tells what the price was.
    if (price == 0 || discount <= -1)
        return price;
    const double previous = price / (1 + std::min(discount, SMALLEST_DISCOUNT));
    const int decimals = decimalsOf(price);
    if (decimals > 0) // 9.99 looks more like a price than 10 does
        return roundedTo(previous < 1 ? previous : roundHalfUp(previous) - std::pow(10, -decimals), decimals);
    if (previous < 0.01)
        return roundedTo(previous, -std::floor(std::log10(previous)));
    return roundedTo(previous, previous < 1 ? 2 : 0);
}

} // namespace game
