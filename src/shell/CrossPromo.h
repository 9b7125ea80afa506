#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Ref.h"
#include "ui/dialogs/DialogRequest.h"

#include <string_view>

namespace game {

/// The moments at which offers and banners for other games may speak up. This class itself is a game without any: the
/// offers room installs the one that asks the services.
class CrossPromo : public Object {
public:
    // Triggers that an offer or a banner may count.
    static constexpr const char* EVENT_SHOW_PREFAIL = "show_prefail";
    static constexpr const char* EVENT_SHOW_EXIT = "show_exit";
    static constexpr const char* EVENT_SHOW_BUYLIFES = "show_buylifes";

    static CrossPromo& instance();
    static void install(Ref<CrossPromo> promo);

    /// Starts the services that the configuration names; once for each login network.
    virtual void initCrossPromo() {}
    /// The last of a map's start windows: the banner of the configuration, once in a run.
    virtual void showConfiguredBanner() {}
    /// Mirel's map has become ready: the banner or the open offers may be shown.
    virtual void onMirelWorldReady() {}
    /// Greets the player for the steps of offers that the current level completes.
    virtual void checkDoneOffers() {}
    virtual void registerEvent(std::string_view /*trigger*/) {}

    // Whether a promotion dialog may be opened.
    virtual bool isAllowed(DialogId /*dialog*/) const { return false; }
    virtual bool isAllowedAfterWin() const { return false; }
};

} // namespace game
