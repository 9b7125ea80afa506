#include "social/networks/rest/OKConnect.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/formats/UrlEncoding.h"
#include "social/networks/RequestSignature.h"
#include "social/networks/rest/WebVisit.h"
#include "state/ServerSettings.h"
#include "ui/WebBrowser.h"

namespace game {
namespace {

std::string okAddressOf(const std::string& method, Value parameters) {
    parameters.set("application_key", Config::getText("ok_public_key")).set("method", method).set("format", "JSON");
    const std::string sig = RequestSignature::of(parameters, OKConnect::auth_key());
    parameters.set("access_token", OKConnect::access_token()).set("sig", sig);
    return Config::getText("ok_api_url") + "/fb.do?" + encodeForm(parameters);
}

struct OKConnector {
    /// The redirect address is a page of our backend, which trades the service's code for the keys.
    void onLocation(const std::string& location) {
        if (location.starts_with(redirect + "?access_token")) {
            session = WebVisit::pairsAfter(redirect, location);
            finish(OKConnect::uid());
        } else if (containsText(location, "error")) {
            finish(std::nullopt);
        }
    }

    void finish(const std::optional<std::string>& result) {
        discard(visit);
        std::exchange(onConnected, {})(result);
    }

    const std::string redirect = serverSettings().OK_CONNECT_URL;
    const Ref<RestQueue> queue = make<RestQueue>("[OKConnect]", okAddressOf);
    Value session; ///< uid, access_token, refresh_token, auth_key
    Ref<WebVisit> visit;
    Callback<const std::optional<std::string>&> onConnected;
};

OKConnector& okConnector() {
    return runState<OKConnector>();
}

} // namespace

std::string OKConnect::app_id() {
    return Config::getText("ok_app_id");
}

std::string OKConnect::uid() {
    return okConnector().session["uid"].toText();
}

std::string OKConnect::access_token() {
    return okConnector().session["access_token"].toText();
}

std::string OKConnect::auth_key() {
    return okConnector().session["auth_key"].toText();
}

void OKConnect::connect(Callback<const std::optional<std::string>&> callback) {
    OKConnector& self = okConnector();
    self.onConnected = std::move(callback);
    self.queue->clear();
    const std::string host = Config::getText("ok_sign_in_url");
    if (host.empty() || self.redirect.empty()) {
        Log::w("[OKConnect]", "Abort Connect No Address");
        return self.finish(std::nullopt);
    }
    if (self.visit)
        self.visit->dispose();
    self.visit = make<WebVisit>(
        WebVisit::Plan{.address = concat(host, "/oauth/authorize?client_id=", app_id(), "&scope=", scope,
                                         "&response_type=code&layout=m&v=4.0&redirect_uri=", self.redirect),
                       .guard = WebBrowser::NO_GUARD,
                       .onLocation = [](const std::string& location) { okConnector().onLocation(location); },
                       .onLost = [] { okConnector().finish(std::nullopt); }});
}

void OKConnect::api(const std::string& method, const Value& parameters, RestQueue::OnReply callback,
                    RestQueue::OnReply failure) {
    okConnector().queue->add({method, parameters, std::move(callback), std::move(failure)});
}

} // namespace game
