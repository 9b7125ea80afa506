#include "widgets/shop/FirstPayPromo.h"

#include "analytics/KeltoStatWrapper.h"
#include "engine/formats/Numbers.h"
#include "player/User.h"

namespace game {
namespace {

/// By the whole days since the registration. The service knows the eleventh under another name.
constexpr std::pair<int, const char*> PROMO_DAYS[] = {
    {3, "day3_promo"}, {9, "day9_promo"}, {11, "day22_promo"}, {16, "day16_promo"}};

} // namespace

void FirstPayPromo::track(const std::string& action) {
    Value extra = Value::object();
    for (const auto& [day, tag] : PROMO_DAYS)
        if (day == toInt32(player().dayAfterRegister()))
            extra.set("add3", tag);
    KeltoStatWrapper::trackCustomExtended(KeltoStat::FIRST_PAY_PROMO, action, KeltoStatWrapper::NONE,
                                          KeltoStatWrapper::NONE, player().network_id, extra);
}

} // namespace game
