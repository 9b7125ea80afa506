// Login, mail and asking friends.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/FriendDialogs.h"

namespace game {

Samples friendSamples() {
    return {};
}

} // namespace game
