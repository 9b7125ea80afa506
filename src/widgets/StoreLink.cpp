#include "widgets/StoreLink.h"

#include "core/log/Log.h"
#include "engine/services/Services.h"

#include <algorithm>
#include <cctype>

namespace game {

namespace {

constexpr std::string_view SCHEMES[] = {"http", "https", "market"};

} // namespace

bool leadsToStore(const std::string& address) {
    const size_t colon = address.find("://");
    std::string scheme = address.substr(0, colon);
    std::ranges::transform(scheme, scheme.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return colon != address.npos && std::ranges::count(SCHEMES, scheme) > 0;
}

void openStoreLink(const std::string& address) {
    if (!leadsToStore(address) || !openUrl(address))
        Log::e("[StoreLink]", "The link was not opened:", address);
}

} // namespace game
