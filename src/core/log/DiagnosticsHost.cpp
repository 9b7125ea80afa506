#include "core/log/DiagnosticsHost.h"

#include "engine/base/RunState.h"
#include "engine/services/Services.h"

namespace game {
namespace {

struct Installed {
    std::unique_ptr<DiagnosticsHost> host;
};

} // namespace

DiagnosticsHost& DiagnosticsHost::instance() {
    const auto& host = eng::runState<Installed>().host;
    return host ? *host : eng::runState<DiagnosticsHost>();
}

void DiagnosticsHost::install(std::unique_ptr<DiagnosticsHost> host) {
    eng::runState<Installed>().host = std::move(host);
}

DiagnosticsHost::Identity DiagnosticsHost::identity() const {
    const eng::Device& device = eng::services().device();
    return {.model = device.brand + " " + device.model};
}

} // namespace game
