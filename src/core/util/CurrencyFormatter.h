#pragma once

#include <string>
#include <string_view>

namespace game {

/// Turns the currency symbols of the store's price texts into the ISO 4217 codes that the statistics need. A symbol
/// that several currencies share gives one fixed code: every "$" is USD.
struct CurrencyFormatter {
    static constexpr const char* USD = "USD";

    /// The code of exactly this symbol; an unknown one comes back unchanged.
    static std::string symbolToISO4217(std::string_view symbol);
    /// "4,99 €" gives "4,99 EUR".
    static std::string replaceSymbolToISO4217(std::string_view price);
};

} // namespace game
