#include "app/ScreenTable.h"

#include "app/boot/MenuPanel.h"
#include "shell/Screens.h"

namespace game {

void installScreenTable() {
    ScreenTable& table = screenTable();
    table.loadingScreen = [] { return make<MenuPanel>(); };
}

} // namespace game
