// The dialogs about the program itself.
#include "showroom/Sample.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {

Samples noticeSamples() {
    return {};
}

} // namespace game
