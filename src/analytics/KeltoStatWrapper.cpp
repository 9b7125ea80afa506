#include "analytics/KeltoStatWrapper.h"

#include "analytics/transport/StatService.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "social/OxaSocApi.h"

namespace game {
namespace {

struct CustomEvents {
    int count = 0;
};

} // namespace

void KeltoStatWrapper::trackCustom(const std::string& type, const std::string& add, int add2, int sort,
                                   const std::string& user) {
    trackCustomExtended(type, add, add2, sort, user, {});
}

void KeltoStatWrapper::trackCustomExtended(const std::string& type, const std::string& add, int add2, int sort,
                                           const std::string& user, const Value& extra) {
    const Value fields = Value::object({{"type", type},
                                        {"add", add},
                                        {"add2", add2 == NONE ? Value() : Value(add2)},
                                        {"sort", sort == NONE ? ++runState<CustomEvents>().count : sort},
                                        {"player", user.empty() ? OxaSocApi::network_user_id() : user}});
    StatService::toKelto("custom", Utils::extend(fields, {extra}));
}

} // namespace game
