/*
 * Chooses the prizes for the wheel's sectors and credits one that is won. An opening merges three
 * sources and keeps the prize and chance tables in state that outlives the object. The roll number
 * belongs to the object and decides whether the layout stays random or has its special prizes
 * moved to the end.
 */
#include "shop/rewards/WheelPrizes.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "player/catalog/Booster.h"
#include "player/catalog/Catalogs.h"
#include "server/Connection.h"

#include <algorithm>

namespace game {
namespace {

constexpr int FIXED_ROLL_EVERY = 5;

struct Tables {
    Value prizes;
    Value chances;
};

} // namespace

WheelPrize::WheelPrize(const Value& record)
    : id(record["id"].toInt()), type(record["type"].toText()), count(std::max(record["count"].toInt(), 1)),
      image(record["image"].toText()), name(record["name"].toText()), text(record["text"].toText()) {}

Value WheelPrize::record() const {
    return Value::object({{"id", id}, {"type", type}, {"count", count}, {"image", image}, {"name", name}});
}

void WheelPrize::grant() const {
    // Reads what follows the first underscore, so "coins_500" gives 500. Without an underscore
    // npos + 1 is 0, and the whole text is read.
    const int number = Value(type.substr(type.find('_') + 1)).toInt();
    if (isCoins())
        Connection::sendAddCoins(number);
    else
        Connection::addBooster(number, count, true);
}

WheelPrizes::WheelPrizes(const Value& openerData) {
    const Value config = TesselAssets::instance().getConfig("wheel_of_fortune_fb");
    const Value merged = Utils::extend({}, {config, connectionState().wheelPrizes, openerData});
    // Without this key the number stays 0, which layOut takes as unknown; with 4 rolls counted the
    // next is number 5.
    if (merged.has("rolled_count"))
        _rollNumber = int64_t{merged["rolled_count"].toInt()} + 1;
    _fifthRollPrize = merged["roll_5_prize"].toInt();

    Tables& tables = runState<Tables>();
    if (merged["prizes"].truthy())
        tables.prizes = merged["prizes"];
    if (merged["chances"].truthy())
        tables.chances = merged["chances"];
}

bool WheelPrizes::initialized() {
    const auto& [prizes, chances] = runState<Tables>();
    if (!prizes.truthy())
        Log::i("[PopupWheel]", "Not Initialized Prizes");
    else if (!chances.truthy())
        Log::i("[PopupWheel]", "Not Initialized Chances");
    return prizes.truthy() && chances.truthy();
}

std::vector<WheelPrize> WheelPrizes::layOut(size_t sectors) const {
    std::vector<WheelPrize> prizes;
    // Cuts to the sector count before the shuffle, so chance does not bring in the records beyond
    // it.
    for (const Value& record : valuesById(runState<Tables>().prizes))
        if (prizes.size() < sectors)
            prizes.emplace_back(record);
    Utils::shuffleArray(prizes);

    const auto rank = [this](const WheelPrize& prize) {
        return prize.id == Booster::VIP ? 2 : prize.id == _fifthRollPrize ? 1 : 0;
    };
    // Stable, so the prizes of rank 0 keep their shuffled order.
    if (_rollNumber > 0 && _rollNumber % FIXED_ROLL_EVERY == 0)
        std::ranges::stable_sort(prizes, {}, rank);
    return prizes;
}

} // namespace game
