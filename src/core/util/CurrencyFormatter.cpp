#include "core/util/CurrencyFormatter.h"

#include "engine/formats/Unicode.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

struct Currency {
    std::string_view code;
    std::string_view symbol;
    std::array<std::string_view, 2> alternatives = {};

    bool isWritten(std::string_view text) const {
        return text == symbol || (!text.empty() && (text == alternatives[0] || text == alternatives[1]));
    }
};

// The order matters: of the currencies that share a symbol, the last one is meant.
// clang-format off
constexpr Currency CURRENCIES[] = {
    {"ALL", "Lek"}, {"AFN", "؋"}, {"ARS", "$"}, {"AWG", "ƒ"}, {"AUD", "$"},
    {"AZN", "ман"}, {"BSD", "$"}, {"BBD", "$"}, {"BYR", "p."}, {"BZD", "BZ$"},
    {"BMD", "$"}, {"BOB", "$b"}, {"BAM", "KM"}, {"BWP", "P"}, {"BGN", "лв"},
    {"BRL", "R$"}, {"BND", "$"}, {"KHR", "៛"}, {"CAD", "$"}, {"KYD", "$"},
    {"CLP", "$"}, {"CNY", "¥"}, {"COP", "$"}, {"CRC", "₡"}, {"HRK", "kn"},
    {"CUP", "₱"}, {"CZK", "Kč"}, {"DKK", "kr"}, {"DOP", "RD$"}, {"XCD", "$"},
    {"EGP", "£"}, {"SVC", "$"}, {"EEK", "kr"}, {"EUR", "€"}, {"FKP", "£"},
    {"FJD", "$"}, {"GHC", "¢"}, {"GIP", "£"}, {"GTQ", "Q"}, {"GGP", "£"},
    {"GYD", "$"}, {"HNL", "L"}, {"HKD", "$"}, {"HUF", "Ft"}, {"ISK", "kr"},
    {"INR", ""}, {"IDR", "Rp"}, {"IRR", "﷼"}, {"IMP", "£"}, {"ILS", "₪"},
    {"JMD", "J$"}, {"JPY", "¥"}, {"JEP", "£"}, {"KZT", "лв"}, {"KPW", "₩"},
    {"KRW", "₩"}, {"KGS", "лв"}, {"LAK", "₭"}, {"LVL", "Ls"}, {"LBP", "£"},
    {"LRD", "$"}, {"LTL", "Lt"}, {"MKD", "ден"}, {"MYR", "RM"}, {"MUR", "₨"},
    {"MXN", "$"}, {"MNT", "₮"}, {"MZN", "MT"}, {"NAD", "$"}, {"NPR", "₨"},
    {"ANG", "ƒ"}, {"NZD", "$"}, {"NIO", "C$"}, {"NGN", "₦"}, {"KPW", "₩"},
    {"NOK", "kr"}, {"OMR", "﷼"}, {"PKR", "₨"}, {"PAB", "B/."}, {"PYG", "Gs"},
    {"PEN", "S/."}, {"PHP", "₱"}, {"PLN", "zł"}, {"QAR", "﷼"}, {"RON", "lei"},
    {"RUB", "₽", {"руб", "Руб"}}, {"SHP", "£"}, {"SAR", "﷼"}, {"RSD", "Дин."}, {"SCR", "₨"},
    {"SGD", "$"}, {"SBD", "$"}, {"SOS", "S"}, {"ZAR", "R"}, {"KRW", "₩"},
    {"LKR", "₨"}, {"SEK", "kr"}, {"CHF", "CHF"}, {"SRD", "$"}, {"SYP", "£"},
    {"TWD", "NT$"}, {"THB", "฿"}, {"TTD", "TT$"}, {"TRY", ""}, {"TRL", "₤"},
    {"TVD", "$"}, {"UAH", "₴"}, {"GBP", "£"}, {"USD", "$", {"﹩", "＄"}}, {"UYU", "$U"},
    {"UZS", "лв"}, {"VEF", "Bs"}, {"VND", "₫"}, {"YER", "﷼"}, {"ZWD", "Z$"},
};
// clang-format on

// Digits, separators and every kind of blank belong to the amount; all else is taken for a symbol.
bool belongsToAmount(char16_t letter) {
    constexpr std::u16string_view MARKS = u"0123456789,.= \t\n\v\f\r\u00A0\u1680\u2028\u2029\u202F\u205F\u3000\uFEFF";
    return MARKS.find(letter) != MARKS.npos || (letter >= u'\u2000' && letter <= u'\u200A');
}

} // namespace

std::string CurrencyFormatter::symbolToISO4217(std::string_view symbol) {
    // Currencies without a symbol must not claim the empty text: callers fall back to USD for it.
    if (symbol.empty())
        return {};
    const auto found = std::find_if(std::rbegin(CURRENCIES), std::rend(CURRENCIES),
                                    [&](const Currency& currency) { return currency.isWritten(symbol); });
    return std::string(found == std::rend(CURRENCIES) ? symbol : found->code);
}

std::string CurrencyFormatter::replaceSymbolToISO4217(std::string_view price) {
    const std::u16string letters = eng::toUtf16(price);
    std::string result;
    for (auto start = letters.begin(); start != letters.end();) {
        const auto symbol = std::find_if_not(start, letters.end(), belongsToAmount);
        const auto end = std::find_if(symbol, letters.end(), belongsToAmount);
        result += eng::fromUtf16(std::u16string(start, symbol));
        result += symbolToISO4217(eng::fromUtf16(std::u16string(symbol, end)));
        start = end;
    }
    return result;
}

} // namespace game
