#pragma once

#include "engine/base/Object.h"
#include "offers/services/OfferRecords.h"

#include <functional>
#include <map>
#include <string_view>

namespace game {

/// What the offers and the banner service share: the requests, the shows of the day, and the triggers.
class PromoService : public Object {
public:
    /// The service has answered, and the player is still the one for whom it was asked.
    bool initialised() const;

    // How often it is shown.
    /// There is something to show, and the day's shows are below its limit.
    bool canShowPromo() const;
    /// Counts only while there is something to show.
    void incrementShoPromoCounter();
    /// Counts one of CrossPromo's triggers, and asks for the dialog when its turn has come.
    void registerEvent(std::string_view trigger);

    // Set before init().
    std::function<void()> callbackFunction; ///< asks for the dialog
    /// The level is "info", "warn" or "error".
    std::function<void(std::string_view source, std::string_view level, const std::string& text)> callbackFunctionLog;

protected:
    using OnReply = std::function<void(const Value& reply)>;

    explicit PromoService(const char* name);

    /// The rules of what would be shown now; none when there is nothing.
    virtual const ShowRules* rules() const = 0;
    /// A GET. The reply is an object, or undefined after a failure, which is logged.
    void request(std::string address, std::string_view path, const Value& query, OnReply onReply = {});
    void log(std::string_view level, const std::string& text) const;

    std::string _store; ///< the local one
    bool _hasAnswered = false;

private:
    std::string counterField() const;
    int showsToday() const;

    const char* _name;
    std::string _account;
    std::map<std::string, int, std::less<>> _triggered; ///< in this run
};

} // namespace game
