#include "shop/rewards/PaidSpins.h"

#include "core/util/Utils.h"
#include "player/saves/Saves.h"
#include "state/CachedSharedManager.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

namespace game {
namespace {

/// In a save: the ticket of the last prize granted to it. It reaches the disk in one write with that prize.
constexpr const char* LAST_TICKET = "last_wheel_prize";
constexpr size_t TICKET_LENGTH = 16;

std::string fieldOf(const char* name) {
    return name + CurrentNetwork::network();
}

Value read(const char* name) {
    return CachedSharedManager::getSetting(SharedManager::KEY_COOKIES, fieldOf(name));
}

void write(const Value& fields) {
    CachedSharedManager::setData(SharedManager::KEY_COOKIES, fields);
    CachedSharedManager::forceFlushShared();
}

/// The ticket is unlike the last one, whatever chance brings.
Value fieldsFor(const WheelPrize& prize, bool retryUsed) {
    const std::string last = Saves::load("", false)[LAST_TICKET].toText();
    std::string ticket = Utils::randomString(TICKET_LENGTH);
    if (ticket == last)
        ticket += "+";
    return Value::object().set(fieldOf(SharedManager::WHEEL_PRIZE),
                               prize.record().set("ticket", ticket).set("retry_used", retryUsed));
}

} // namespace

bool PaidSpins::isBought() {
    return read(SharedManager::WHEEL_BOUGHT).toInt() > 0;
}

std::optional<PaidSpins::Win> PaidSpins::win() {
    const Value stored = read(SharedManager::WHEEL_PRIZE);
    if (!stored.isObject() || stored["ticket"] == Saves::load("", false)[LAST_TICKET])
        return std::nullopt;
    return Win{WheelPrize(stored), stored["retry_used"].truthy()};
}

void PaidSpins::spendOn(const WheelPrize& prize) {
    const int left = read(SharedManager::WHEEL_BOUGHT).toInt() - 1;
    write(fieldsFor(prize, false).set(fieldOf(SharedManager::WHEEL_BOUGHT), left > 0 ? Value(left) : Value(false)));
    Saves::writeAllSaves(); // it has counted the roll
}

void PaidSpins::replaceBy(const WheelPrize& prize) {
    write(fieldsFor(prize, true));
    Saves::writeAllSaves();
}

void PaidSpins::grant() {
    const std::optional<Win> won = win();
    if (!won)
        return;
    won->prize.grant();
    Saves::save(Value::object({{LAST_TICKET, read(SharedManager::WHEEL_PRIZE)["ticket"]}}));
    Saves::writeAllSaves();
    // What a full disk has not taken is owed again in the next run; in this one the ticket tells that it was granted.
    if (SharedManager::flush(fieldOf(Saves::PREFIX_SAVE_NAME)))
        write(Value::object().set(fieldOf(SharedManager::WHEEL_PRIZE), false));
}

} // namespace game
