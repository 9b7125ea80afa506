#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <string>

namespace game {

/// Covers the game with a web page, where a social network wants the player to sign in or to share. While it is open
/// the game takes no touches, so ask `isSupported()` first.
///
///     WebBrowser::show();
///     WebBrowser::setCheckURL(WebBrowser::NO_GUARD);
///     WebBrowser::swv()->on(WebBrowser::LOCATION_CHANGE, this, &SignIn::onLocation);
///     WebBrowser::load(address);
class WebBrowser {
public:
    /// On `swv()`, after the guard has seen it. The data is the whole address, a std::string.
    static constexpr const char* LOCATION_CHANGE = "locationChange";
    /// On `swv()`: a page could not be loaded. The data is the reason, a std::string.
    static constexpr const char* ERROR = "error";
    /// On `dispatcher()`, at every `close`.
    static constexpr const char* WEB_BROWSER_CLOSED = "WebBrowserClosed";
    static constexpr const char* NO_GUARD = "-";

    static bool isSupported();

    /// Closes a view that is open first.
    static void show(const std::string& address = {});
    /// In the open view.
    static void load(const std::string& address);
    /// Closing an open view always gives the touches back; the flags ask for it when there is none.
    static void close(bool restoreTouches = true, bool force = false);

    /// The open view, or none. Its listeners end with it.
    static Dispatcher* swv();
    static bool isVisible() { return swv(); }
    static bool onScreen() { return isVisible(); }
    static Dispatcher& dispatcher();

    /// What every address must contain before its query; from any other the view goes back.
    static std::string checkURL();
    static void setCheckURL(std::string guard);
};

} // namespace game
