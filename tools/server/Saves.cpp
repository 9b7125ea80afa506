#include "tools/server/Saves.h"

namespace backend {

void checkSave(const Value& save) {
    if (!save["user"].isObject())
        throw Refusal(Status::MALFORMED, "The save has no user");
}

bool takeSave(const Value& record, const Value& save) {
    const auto lead = [&](std::string_view map) {
        return record["save"]["user"][map].toNumber() - save["user"][map].toNumber();
    };
    const double onMain = lead("level"), onMirels = lead("mirel_level");
    if (record.has("save") && onMain >= 0 && onMirels >= 0 && onMain + onMirels > 0)
        return false;
    record.set("save", save);
    return true;
}

bool tellPurchases(const Value& record, const Value& save, const Value& reply) {
    const Value contained = save["user"]["purchases"];
    const Value all = record["purchases"].orElse(Value::object()), missing = Value::object();
    for (const auto& [order, goods] : all.entries())
        if (!contained.has(order))
            missing.set(order, goods);
    if (!missing.empty())
        reply.set("purchases", missing);

    bool hasNew = false;
    for (const auto& [order, goods] : contained.entries())
        if (!all.has(order)) {
            all.set(order, goods);
            hasNew = true;
        }
    if (hasNew)
        record.set("purchases", all);
    return hasNew;
}

} // namespace backend
