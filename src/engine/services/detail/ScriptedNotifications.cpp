/*
 * Logs each scheduling and cancelling in the script and keeps the list of what is scheduled. No
 * timer is started here: `seconds` is only stored.
 */
#include "engine/services/detail/ScriptedNotifications.h"

#include "engine/services/detail/ServiceScript.h"

namespace eng {

bool ScriptedNotifications::supported() {
    return _script.askNow("notifications.supported");
}

void ScriptedNotifications::schedule(int id, double seconds, const std::string& text, const Value& data) {
    _script.tell("notifications.schedule", {id, seconds, text, data});
    // Removing the old entry first keeps each id in the list at most once.
    unschedule(id);
    // A copy, so that the kept data does not depend on the caller's value.
    _scheduled.push_back({id, seconds, text, data.copy()});
}

void ScriptedNotifications::cancel(int id) {
    _script.tell("notifications.cancel", {id});
    // An unknown id changes nothing, but the call is logged all the same.
    unschedule(id);
}

void ScriptedNotifications::cancelAll() {
    _script.tell("notifications.cancelAll");
    _scheduled.clear();
}

Promise<Notifications::PushRegistration> ScriptedNotifications::registerPush() {
    return _script.ask("notifications.registerPush", {}, ServiceScript::UNSUPPORTED,
                       [](const Value& ok) { return PushRegistration{ok["token"].toText()}; });
}

void ScriptedNotifications::unschedule(int id) {
    std::erase_if(_scheduled, [id](const Notification& kept) { return kept.id == id; });
}

} // namespace eng
