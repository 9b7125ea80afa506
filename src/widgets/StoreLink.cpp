#include "widgets/StoreLink.h"

#include "core/log/Log.h"
#include "engine/formats/Unicode.h"
#include "engine/services/Services.h"

#include <algorithm>

namespace game {

namespace {

constexpr std::string_view SCHEMES[] = {"http", "https", "market"};

} // namespace

bool leadsToStore(const std::string& address) {
    const size_t colon = address.find("://");
    return colon != address.npos && std::ranges::count(SCHEMES, lower(address.substr(0, colon))) > 0;
}

void openStoreLink(const std::string& address) {
    if (!leadsToStore(address) || !openUrl(address))
        Log::e("[StoreLink]", "The link was not opened:", address);
}

} // namespace game
