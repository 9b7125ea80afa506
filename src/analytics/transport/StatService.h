#pragma once

#include "analytics/transport/DeltaDnaSender.h"
#include "analytics/transport/KeltoSender.h"
#include "core/config/IStorageService.h"
#include "core/net/BaseProvider.h"

#include <memory>
#include <string>

namespace game {

/// The three services to which events go, and what their senders share. One that was not opened gets nothing.
class StatService {
public:
    // Opening them. Without an address a service stays closed; one that is open stays as it is.
    static void openKelto(KeltoSender::Settings settings);
    static void openDeltaDNA(DeltaDnaSender::Settings settings);
    static void openAppEvents();

    // What the senders need, once in a run. Until `start` they only gather.
    static void setStorageService(std::unique_ptr<IStorageService> storage);
    static void start(Ref<BaseProvider> network);

    // Events.
    static void toKelto(const std::string& event, const Value& fields);
    static void toDeltaDNA(const std::string& event, const Value& fields = Value::object());
    /// Nothing without a login to Facebook.
    static void toAppEvents(const std::string& event, const Value& fields);
    static void newDeltaDNASession();
};

} // namespace game
