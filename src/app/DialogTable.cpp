#include "app/DialogTable.h"

#include "ui/dialogs/DialogManager.h"

namespace game {

void installDialogTable() {
    DialogManager::addRows({});
}

} // namespace game
