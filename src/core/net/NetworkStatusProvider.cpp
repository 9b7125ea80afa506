/*
 * Copies the network checker's last known status into this provider, on each loss or return of the
 * connection.
 */
#include "core/net/NetworkStatusProvider.h"

#include "core/net/NetworkChecker.h"

namespace game {

void NetworkStatusProvider::made() {
    NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_LOST, this, &NetworkStatusProvider::update);
    NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_AVAILABLE, this, &NetworkStatusProvider::update);
    // The events tell only of changes, so the present status is read once here.
    update();
}

void NetworkStatusProvider::update() {
    setAvailable(NetworkChecker::getNetworkAvailable());
}

} // namespace game
