#include "player/saves/Revision.h"

#include "core/util/Printable.h"
#include "player/saves/Saves.h"
#include "state/CurrentNetwork.h"
#include "state/MobileDevicePropertiesUtil.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

/// A damaged save may hold anything here.
double sendingsIn(const Value& count) {
    const double sendings = count.toNumber();
    return std::isfinite(sendings) ? sendings : 0;
}

} // namespace

Value Revision::next() {
    // Nothing else is written back: the start sends the save before the catalogs know what the buildings add.
    Value save = Saves::load("", false);
    Value revision = save[FIELD].isObject() ? save[FIELD] : Value::object();
    // A guest's save and the account that began as its copy go their own ways on one device.
    const std::string device = concat(MobileDevicePropertiesUtil::getNID(), "/", CurrentNetwork::network());
    save.set(FIELD, revision.set(device, sendingsIn(revision[device]) + 1));
    Saves::save(Value::object({{FIELD, revision.copy()}}));
    Saves::writeAllSaves();
    return save;
}

bool Revision::hasGrownFrom(const Value& save, const Value& other) {
    return std::ranges::all_of(other[FIELD].entries(), [&](const auto& sendings) {
        return sendingsIn(save[FIELD][sendings.key]) >= sendingsIn(sendings.value);
    });
}

void Revision::join(Value save, const Value& other) {
    Value revision = save[FIELD].isObject() ? save[FIELD] : Value::object();
    for (const auto& [device, count] : other[FIELD].entries())
        revision.set(device, std::max(sendingsIn(revision[device]), sendingsIn(count)));
    save.set(FIELD, revision);
}

} // namespace game
