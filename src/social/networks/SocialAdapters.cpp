#include "social/networks/SocialAdapters.h"

#include "engine/base/RunState.h"
#include "social/networks/ADVNetwork.h"
#include "social/networks/GameServiceNetwork.h"
#include "social/networks/NoNetwork.h"
#include "social/networks/facebook/FBMNetwork.h"
#include "social/networks/rest/MMMNetwork.h"
#include "social/networks/rest/OKMNetwork.h"
#include "state/CurrentNetwork.h"
#include "state/MobileDevicePropertiesUtil.h"

#include <map>

namespace game {
namespace {

template <class Adapter>
Ref<SocApiNetwork> makeAdapter(const Value& params) {
    return make<Adapter>(params);
}

Ref<SocApiNetwork> makeNoNetwork(const Value&) {
    return make<NoNetwork>(Value::object({{"viewer_id", MobileDevicePropertiesUtil::getNID()}}));
}

struct Table {
    std::map<std::string, SocialAdapters::Factory, std::less<>> byCode = {
        {CurrentNetwork::NO, makeNoNetwork},
        {CurrentNetwork::ADV, makeAdapter<ADVNetwork>},
        {CurrentNetwork::GAME_SERVICE, makeAdapter<GameServiceNetwork>},
        {CurrentNetwork::FBMOBILE, makeAdapter<FBMNetwork>},
        {CurrentNetwork::OKMOBILE, makeAdapter<OKMNetwork>},
        {CurrentNetwork::MMMOBILE, makeAdapter<MMMNetwork>},
    };
};

} // namespace

void SocialAdapters::add(const std::string& code, Factory factory) {
    runState<Table>().byCode[code] = std::move(factory);
}

bool SocialAdapters::has(std::string_view code) {
    return runState<Table>().byCode.contains(code);
}

Ref<SocApiNetwork> SocialAdapters::create(std::string_view code, const Value& params) {
    const auto& table = runState<Table>().byCode;
    const auto row = table.find(code);
    return row == table.end() ? nullptr : row->second(params);
}

} // namespace game
