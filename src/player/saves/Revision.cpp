#include "player/saves/Revision.h"

#include "core/util/Printable.h"
#include "player/saves/Saves.h"
#include "state/CurrentNetwork.h"
#include "state/MobileDevicePropertiesUtil.h"

#include <algorithm>

namespace game {

Value Revision::next() {
    // Nothing else is written back: the start sends the save before the catalogs know what the buildings add.
    const Value save = Saves::load("", false);
    const Value revision = save[FIELD].isObject() ? save[FIELD] : Value::object();
    // A guest's save and the account that began as its copy go their own ways on one device.
    const std::string device = concat(MobileDevicePropertiesUtil::getNID(), "/", CurrentNetwork::network());
    save.set(FIELD, revision.set(device, revision[device].toInt() + 1));
    Saves::save(Value::object({{FIELD, revision.copy()}}));
    Saves::writeAllSaves();
    return save;
}

bool Revision::hasGrownFrom(const Value& save, const Value& other) {
    return std::ranges::all_of(other[FIELD].entries(), [&](const auto& sendings) {
        return save[FIELD][sendings.key].toInt() >= sendings.value.toInt();
    });
}

void Revision::join(const Value& save, const Value& other) {
    const Value revision = save[FIELD].isObject() ? save[FIELD] : Value::object();
    for (const auto& [device, count] : other[FIELD].entries())
        revision.set(device, std::max(revision[device].toInt(), count.toInt()));
    save.set(FIELD, revision);
}

} // namespace game
