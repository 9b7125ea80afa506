#include "match3/board/fruit/ElementSettings.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"

namespace game::ElementSettings {

std::map<int, double> amountsByCode(const Value& entry) {
    std::map<int, double> amounts;
    for (const auto& [key, value] : entry.entries())
        if (const int code = Value(key).toInt(); code != 0 && value.toNumber() > 0)
            amounts[code] = value.toNumber();
    return amounts;
}

std::map<int, int> countsByColor(const Value& entry) {
    std::map<int, int> counts;
    for (const auto& [code, amount] : amountsByCode(entry)) {
        if (!isColor(code))
            Log::w("[ElementSettings] not a colour:", code, "in", entry);
        else if (amount >= 1)
            counts[code] = Value(amount).toInt();
    }
    return counts;
}

std::vector<int> levelColors() {
    const FruitField* field = FruitField::current();
    std::vector<int> colors = field ? field->level().getColors() : std::vector<int>();
    std::erase_if(colors, [](int type) { return !isColor(type); });
    return colors.empty() ? std::vector{COLOR_RED} : colors;
}

} // namespace game::ElementSettings
