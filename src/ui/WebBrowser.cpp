/*
 * Shows web pages in the platform's view, one WebView at a time, and turns off touches on the root
 * meanwhile. The Browser in the run state outlives the single views: it keeps the guard text and
 * the listeners for closing, while page changes and errors are emitted by the view that swv
 * returns.
 */
#include "ui/WebBrowser.h"

#include "core/log/Log.h"
#include "core/log/Secrets.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/display/DisplayObject.h"
#include "engine/services/Services.h"
#include "engine/services/Web.h"
#include "engine/time/Engine.h"

namespace game {
namespace {

void setRootTouchable(bool touchable) {
    if (DisplayObject* root = engine().root())
        root->setTouchable(touchable);
}

class WebView : public Dispatcher {
public:
    void load(const std::string& address) {
        // The first address opens the platform's view; later ones load into it.
        std::exchange(_opened, true) ? services().web().load(address) : services().web().open(address);
    }

    void dispose() override {
        // A view that never got an address has opened nothing, so there is nothing to close. The
        // exchange also makes a second call harmless here.
        if (std::exchange(_opened, false))
            services().web().close();
        Dispatcher::dispose();
    }

private:
    void made() override {
        services().web().on(Web::LOCATION, this, &WebView::onLocation);
        services().web().on(Web::ERROR, this, &WebView::onError);
    }

    /// The query and the fragment carry tokens, and anybody can put the guard's text into them.
    void onLocation(Event& event) {
        const std::string page = Secrets::pathOf(*event.dataAs<std::string>());
        Log::add("[WebBrowser] LOCATION_CHANGE: " + page);
        const std::string guard = WebBrowser::checkURL();
        if (guard != WebBrowser::NO_GUARD && !containsText(page, guard)) {
            services().web().stop();
            services().web().back();
        }
        // Listeners get the whole address; only the log and the guard work with the shortened one.
        emit(WebBrowser::LOCATION_CHANGE, event.data);
    }

    void onError(Event& event) {
        Log::add("[WebBrowser] ERROR: " + Secrets::hideInText(*event.dataAs<std::string>()));
        emit(WebBrowser::ERROR, event.data);
    }

    bool _opened = false; ///< the platform opens its view with the first address
};

struct Browser : Dispatcher {
    Ref<WebView> view;
    std::string guard;
};

Browser& browser() {
    return runState<Browser>();
}

} // namespace

bool WebBrowser::isSupported() {
    return services().web().supported();
}

void WebBrowser::show(const std::string& address) {
    if (isVisible())
        close();
    // Must come after close, which turns touches on again. With an empty address the view is made
    // but stays unopened until load is called.
    setRootTouchable(false);
    browser().view = make<WebView>();
    if (!address.empty())
        load(address);
}

void WebBrowser::load(const std::string& address) {
    if (browser().view)
        browser().view->load(address);
}

void WebBrowser::close(bool restoreTouches, bool force) {
    // Taken out before it is disposed, so that code running during the disposal finds no view.
    const Ref<WebView> view = std::exchange(browser().view, nullptr);
    if (view)
        view->dispose();
    // Without a view, touches are given back only when the caller asks for it. The event below is
    // emitted in either case.
    if (view || restoreTouches || force)
        setRootTouchable(true);
    dispatcher().emit(WEB_BROWSER_CLOSED);
}

Dispatcher* WebBrowser::swv() {
    return browser().view;
}

Dispatcher& WebBrowser::dispatcher() {
    return browser();
}

std::string WebBrowser::checkURL() {
    return browser().guard;
}

void WebBrowser::setCheckURL(std::string guard) {
    browser().guard = std::move(guard);
}

} // namespace game
