/*
 * Declares a notification service that keeps what is scheduled in a vector of its own.
 */
#pragma once

#include "engine/services/Notifications.h"

namespace eng {

class ServiceScript;

/// The notifications of a desktop: kept, never shown.
class ScriptedNotifications : public Notifications {
public:
    explicit ScriptedNotifications(ServiceScript& script) : _script(script) {}

    bool supported() override;
    void schedule(int id, double seconds, const std::string& text, const Value& data) override;
    void cancel(int id) override;
    void cancelAll() override;
    // Returns a copy, so a caller can walk through it while it schedules or cancels.
    std::vector<Notification> scheduled() const override { return _scheduled; }
    Promise<PushRegistration> registerPush() override;

private:
    void unschedule(int id);

    // Held by reference, so the script must outlive this object.
    ServiceScript& _script;
    std::vector<Notification> _scheduled;
};

} // namespace eng
