#pragma once

#include <string>

namespace game {

/// Opens a page of the store, in its application or in the browser. The address comes from a server, so anything but
/// http, https and market is refused, and logged.
void openStoreLink(const std::string& address);
/// Whether that would be tried.
bool leadsToStore(const std::string& address);

} // namespace game
