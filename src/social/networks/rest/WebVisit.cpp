#include "social/networks/rest/WebVisit.h"

#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/UrlEncoding.h"
#include "ui/WebBrowser.h"

namespace game {

void WebVisit::made() {
    WebBrowser::show();
    WebBrowser::setCheckURL(_plan.guard);
    Dispatcher& view = *WebBrowser::swv();
    _view = &view;
    view.on(WebBrowser::LOCATION_CHANGE, this,
            [this](Event& event) { _plan.onLocation(*event.dataAs<std::string>()); });
    view.on(WebBrowser::ERROR, this, &WebVisit::lose);
    WebBrowser::dispatcher().on(WebBrowser::WEB_BROWSER_CLOSED, this, &WebVisit::lose);
    WebBrowser::load(_plan.address);
}

void WebVisit::dispose() {
    Object::dispose();
    if (_view && _view.get() == WebBrowser::swv())
        WebBrowser::close();
}

void WebVisit::lose() {
    dispose();
    if (_plan.onLost)
        _plan.onLost();
}

Value WebVisit::pairsAfter(std::string_view beginning, std::string_view location) {
    Value pairs = Value::object();
    for (const std::string_view pair : split(location.substr(std::min(beginning.size() + 1, location.size())), '&')) {
        const size_t sign = pair.find('=');
        try {
            if (sign != pair.npos)
                pairs.set(decodeComponent(pair.substr(0, sign), true), decodeComponent(pair.substr(sign + 1), true));
        } catch (const FormatError&) {
            Log::w("[WebVisit]", "Broken Pair In Location");
        }
    }
    return pairs;
}

} // namespace game
