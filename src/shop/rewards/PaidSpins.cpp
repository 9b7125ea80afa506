#include "shop/rewards/PaidSpins.h"

#include "player/saves/Saves.h"
#include "server/Connection.h"

namespace game {
namespace {

Value read(const char* field) {
    return Saves::load("", false)[field];
}

/// The owner's other devices must not turn the wheel for the same money.
void write(const Value& fields) {
    Saves::save(fields);
    Saves::writeAllSaves();
    Connection::queueSendSave();
}

Value recordOf(const WheelPrize& prize, bool retryUsed) {
    return prize.record().set("retry_used", retryUsed);
}

} // namespace

bool PaidSpins::isBought() {
    return read(Saves::WHEEL_BOUGHT).toInt() > 0;
}

std::optional<PaidSpins::Win> PaidSpins::win() {
    const Value stored = read(Saves::WHEEL_PRIZE);
    return stored.isObject() ? std::optional(Win{WheelPrize(stored), stored["retry_used"].truthy()}) : std::nullopt;
}

void PaidSpins::spendOn(const WheelPrize& prize) {
    write(Value::object({{Saves::WHEEL_BOUGHT, std::max(read(Saves::WHEEL_BOUGHT).toInt() - 1.0, 0.0)},
                         {Saves::WHEEL_PRIZE, recordOf(prize, false)}}));
}

void PaidSpins::replaceBy(const WheelPrize& prize) {
    write(Value::object({{Saves::WHEEL_PRIZE, recordOf(prize, true)}}));
}

void PaidSpins::grant() {
    if (const std::optional<Win> won = win()) {
        const Saves::Together together;
        won->prize.grant();
        write(Value::object({{Saves::WHEEL_PRIZE, {}}}));
    }
}

} // namespace game
