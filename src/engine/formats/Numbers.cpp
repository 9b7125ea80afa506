#include "engine/formats/Numbers.h"

#include "engine/formats/Unicode.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>

namespace eng {

namespace {

constexpr double SMALLEST_PLAIN = 1e-6;
constexpr double SMALLEST_WITH_EXPONENT = 1e21;
constexpr double LARGEST_EXACT_INTEGER = 9007199254740992.0;
constexpr int MOST_FIXED_DIGITS = 100;
constexpr double INFINITE = std::numeric_limits<double>::infinity();

template <class... Arguments>
std::string printed(Arguments... arguments) {
    std::array<char, 128> buffer;
    return {buffer.data(), std::to_chars(buffer.begin(), buffer.end(), arguments...).ptr};
}

/// The shortest digits of a number above 0, and the power of ten of the first.
struct Decimal {
    std::string digits;
    int exponent;
};

Decimal shortestDecimal(double number) {
    std::string digits = printed(number, std::chars_format::scientific);
    const size_t mark = digits.find('e');
    const int exponent = std::stoi(digits.substr(mark + 1));
    digits.resize(mark);
    std::erase(digits, '.');
    return {digits, exponent};
}

std::string withExponent(Decimal decimal) {
    if (decimal.digits.size() > 1)
        decimal.digits.insert(1, ".");
    return decimal.digits + (decimal.exponent < 0 ? "e" : "e+") + std::to_string(decimal.exponent);
}

std::string withoutExponent(Decimal decimal) {
    if (decimal.exponent < 0)
        return "0." + std::string(static_cast<size_t>(-decimal.exponent - 1), '0') + decimal.digits;
    const size_t point = static_cast<size_t>(decimal.exponent) + 1;
    if (point < decimal.digits.size())
        return decimal.digits.insert(point, ".");
    return decimal.digits.append(point - decimal.digits.size(), '0');
}

bool isDigit(char character) {
    return character >= '0' && character <= '9';
}

/// What a decimal stands for that no `double` can hold.
double beyondRange(std::string_view decimal) {
    const size_t mark = std::min(decimal.find_first_of("eE"), decimal.size());
    const auto point = static_cast<double>(std::min(decimal.find('.'), mark));
    const auto firstDigit = static_cast<double>(decimal.find_first_of("123456789"));
    const double exponent = mark < decimal.size() ? parseNumber(decimal.substr(mark + 1)).value_or(0) : 0;
    return point - firstDigit + exponent > 0 ? INFINITE : 0;
}

std::optional<double> parseUnsigned(std::string_view text) {
    if (text == "Infinity")
        return INFINITE;
    if (text.empty() || !(isDigit(text[0]) || text[0] == '.'))
        return {};
    const char* end = text.data() + text.size();
    if (text.starts_with("0x") || text.starts_with("0X")) {
        uint64_t whole = 0;
        const auto read = std::from_chars(text.data() + 2, end, whole, 16);
        return read.ec == std::errc() && read.ptr == end ? std::optional(static_cast<double>(whole)) : std::nullopt;
    }
    double number = 0;
    const auto read = std::from_chars(text.data(), end, number);
    if (read.ptr != end)
        return {};
    return read.ec == std::errc() ? number : beyondRange(text);
}

} // namespace

std::string text(double number) {
    if (std::abs(number) <= LARGEST_EXACT_INTEGER && number == std::trunc(number))
        return printed(static_cast<int64_t>(number));
    if (std::isnan(number))
        return "NaN";
    if (number < 0)
        return "-" + text(-number);
    if (std::isinf(number))
        return "Infinity";
    const bool plain = number >= SMALLEST_PLAIN && number < SMALLEST_WITH_EXPONENT;
    return plain ? withoutExponent(shortestDecimal(number)) : withExponent(shortestDecimal(number));
}

std::string fixed(double number, int digits) {
    if (!(std::abs(number) < SMALLEST_WITH_EXPONENT))
        return text(number);
    if (number < 0)
        return "-" + fixed(-number, digits);
    digits = std::clamp(digits, 0, MOST_FIXED_DIGITS);
    // The library rounds an exact half to the even digit; the next number up is past the half.
    const bool isHalf = std::fmod(std::ldexp(number, digits + 1), 2) == 1;
    return printed(isHalf ? std::nextafter(number, INFINITE) : std::abs(number), std::chars_format::fixed, digits);
}

std::optional<double> parseNumber(std::string_view text) {
    text = trimmed(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);
    const std::optional<double> number = parseUnsigned(text);
    return number && negative ? -*number : number;
}

} // namespace eng
