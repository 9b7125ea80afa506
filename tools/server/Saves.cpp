#include "tools/server/Saves.h"

#include <algorithm>

namespace backend {
namespace {

constexpr const char* MAPS[] = {"level", "mirel_level"};

/// It is behind on neither map and ahead on one.
bool hasComeFurther(const Value& kept, const Value& save) {
    const auto lead = [&](std::string_view map) { return kept["user"][map].toNumber() - save["user"][map].toNumber(); };
    const double onMain = lead(MAPS[0]), onMirels = lead(MAPS[1]);
    return kept.isObject() && onMain >= 0 && onMirels >= 0 && onMain + onMirels > 0;
}

enum class Descent {
    Grown,   ///< the save has grown from the kept one
    Another, ///< it has not
    Unknown, ///< one of them knows no revision, or they have the same
};

/// A revision counts the sendings of each device. A save that a first login has borrowed from a guest is nobody's yet,
/// so any account is another.
Descent descentOf(const Value& save, const Value& kept) {
    const Value ours = save["revision"], theirs = kept["revision"];
    if (!kept.isObject() || !ours.isObject())
        return Descent::Unknown;
    if (!theirs.isObject())
        return save["borrowed"].truthy() ? Descent::Another : Descent::Unknown;
    bool isSame = true;
    for (const auto& [device, count] : theirs.entries()) {
        if (ours[device].toNumber() < count.toNumber())
            return Descent::Another;
        isSame &= ours[device] == count;
    }
    return isSame && ours.size() == theirs.size() ? Descent::Unknown : Descent::Grown;
}

/// Raises the fields to those of the other record. False when none is higher there.
bool raise(Value record, const Value& other, std::initializer_list<std::string_view> fields) {
    bool isRaised = false;
    for (const std::string_view field : fields)
        if (other[field].toNumber() > record[field].toNumber()) {
            record.set(field, other[field]);
            isRaised = true;
        }
    return isRaised;
}

/// False when the save has all of them as good.
bool addLevels(Value save, const Value& other) {
    bool hasNew = raise(save["user"], other["user"], {MAPS[0], MAPS[1]});
    if (!save["levels"].isList())
        save.set("levels", Value::list());
    for (const Value& record : other["levels"].items()) {
        const auto own = save["levels"].items();
        const auto same = std::ranges::find_if(
            own, [&](const Value& level) { return level["level_id"].toInt() == record["level_id"].toInt(); });
        if (same != own.end()) {
            hasNew |= raise(*same, record, {"score", "stars", "win_count"});
        } else {
            save["levels"].push(record.copy());
            hasNew = true;
        }
    }
    return hasNew;
}

Value progressOf(const Value& save) {
    const Value maps = Value::object({{MAPS[0], save["user"][MAPS[0]]}, {MAPS[1], save["user"][MAPS[1]]}});
    return Value::object({{"user", maps}, {"levels", save["levels"]}});
}

} // namespace

void checkSave(const Value& save) {
    if (!save["user"].isObject())
        throw Refusal(Status::MALFORMED, "The save has no user");
}

Value takeSave(Value record, const Value& save) {
    const Value kept = record["save"];
    const Descent descent = descentOf(save, kept);
    const bool stays = descent == Descent::Another || (descent == Descent::Unknown && hasComeFurther(kept, save));
    const Value taken = stays ? kept : save.copy();
    record.set("save", taken);
    if (descent == Descent::Unknown)
        return stays ? kept : Value();
    const bool hasNewLevels = addLevels(taken, stays ? save : kept);
    if (stays)
        return kept;
    return hasNewLevels ? progressOf(taken) : Value();
}

void tellPurchases(Value record, const Value& save, Value reply) {
    const Value contained = save["user"]["purchases"];
    Value all = record["purchases"].orElse(Value::object()), missing = Value::object();
    for (const auto& [order, goods] : all.entries())
        if (!contained.has(order))
            missing.set(order, goods);
    if (!missing.empty())
        reply.set("purchases", missing);
    for (const auto& [order, goods] : contained.entries())
        all.set(order, goods);
    if (!all.empty())
        record.set("purchases", all);
}

} // namespace backend
