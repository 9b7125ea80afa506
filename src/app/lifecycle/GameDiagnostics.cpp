#include "app/lifecycle/GameDiagnostics.h"

#include "core/util/Printable.h"
#include "player/User.h"
#include "social/OxaSocApi.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ScreenState.h"
#include "ui/root/BackLoading.h"

namespace game {

DiagnosticsHost::Identity GameDiagnostics::identity() const {
    return {.network = OxaSocApi::isNO() ? "" : OxaSocApi::network(),
            .userId = player().user_id,
            .gameServiceId = identifiers().gs_uid,
            .advertisingId = identifiers().idfa,
            .installId = MobileDevicePropertiesUtil::getNID(),
            .model = MobileDevicePropertiesUtil::model()};
}

std::string GameDiagnostics::applicationDump() const {
    if (!screenState().isGame())
        return DiagnosticsHost::applicationDump();
    const std::string rule(58, '*');
    return concat(rule, "\n DUMP\n", rule, "\nmarker: ", player().ab_test_mob, "\n\n\n\n");
}

void GameDiagnostics::addSpinner(double rollSeconds, double backAlpha, const std::string& reason) {
    BackLoading::addSpinner(rollSeconds, backAlpha, reason);
}

void GameDiagnostics::removeSpinner() {
    BackLoading::removeSpinner();
}

} // namespace game
