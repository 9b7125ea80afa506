#include "widgets/level/LevelEntry.h"

#include "core/log/Log.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "ui/root/BackLoading.h"

namespace game {

Value LevelEntry::amuletsFor(int level) {
    return Value::object({{"level_id", level}});
}

void LevelEntry::enter(int level, const Value& amulets, std::string logChannel) {
    const auto onError = [logChannel = std::move(logChannel)](const std::string& reason) {
        Log::e(logChannel, "Error Start Level", reason);
        BackLoading::removeSpinner();
    };
    // No owner: the dialog is gone by then, and the life is paid.
    Connection::startLevel(
        amulets, [level] { Display::startLevel(level); }, onError);
}

} // namespace game
