#include "social/networks/rest/MMConnect.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/formats/UrlEncoding.h"
#include "social/networks/RequestSignature.h"
#include "social/networks/rest/WebVisit.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

std::string successPage() {
    return Config::getText("mm_sign_in_url") + "/oauth/success.html";
}

std::string mmAddressOf(const std::string& method, Value parameters) {
    parameters.set("app_id", MMConnect::app_id()).set("method", method).set("session_key", MMConnect::access_token());
    parameters.set("sig", RequestSignature::of(parameters, Config::getText("mm_private_key"), MMConnect::uid()));
    return Config::getText("mm_api_url") + "/platform/api?" + encodeForm(parameters);
}

std::string backendAddressOf(const std::string&, const Value& parameters) {
    return serverSettings().MM_CONNECT_URL + "?" + encodeForm(parameters);
}

struct MMConnector {
    /// A refusal arrives on the success page too, without a token.
    void onLocation(const std::string& location) {
        if (location.starts_with(successPage())) {
            const Value pairs = WebVisit::pairsAfter(successPage(), location);
            if (pairs["access_token"].truthy())
                return signInAtBackend(pairs);
        } else if (!containsText(location, "error")) {
            return;
        }
        finish(std::nullopt);
    }

    void signInAtBackend(const Value& pairs) {
        session = pairs;
        const auto onReply = [this](const Value& reply) {
            authKey = reply["auth_key"].toText();
            finish(authKey.empty() ? std::nullopt : std::optional(authKey));
        };
        backend->add({.method = "sign-in",
                      .parameters = Value::object({{"access_token", pairs["access_token"]}}),
                      .callback = {onReply, backend},
                      .failure = {[this](const Value&) { finish(std::nullopt); }, backend}});
    }

    void leave() {
        backend->clear();
        discard(visit);
    }

    void finish(const std::optional<std::string>& result) {
        leave();
        std::exchange(onConnected, {})(result);
    }

    const Ref<RestQueue> queue = make<RestQueue>("[MMConnect]", mmAddressOf);
    const Ref<RestQueue> backend = make<RestQueue>("[MMConnect]", backendAddressOf);
    Value session; ///< x_mailru_vid, access_token, refresh_token
    std::string authKey;
    Ref<WebVisit> visit;
    Callback<const std::optional<std::string>&> onConnected;
};

MMConnector& mmConnector() {
    return runState<MMConnector>();
}

} // namespace

std::string MMConnect::app_id() {
    return Config::getText("mm_app_id");
}

std::string MMConnect::uid() {
    return mmConnector().session["x_mailru_vid"].toText();
}

std::string MMConnect::access_token() {
    return mmConnector().session["access_token"].toText();
}

std::string MMConnect::auth_key() {
    return mmConnector().authKey;
}

void MMConnect::connect(Callback<const std::optional<std::string>&> callback) {
    MMConnector& self = mmConnector();
    self.leave();
    self.onConnected = std::move(callback);
    self.queue->clear();
    const std::string host = Config::getText("mm_sign_in_url");
    if (host.empty() || serverSettings().MM_CONNECT_URL.empty()) {
        Log::w("[MMConnect]", "Abort Connect No Address");
        return self.finish(std::nullopt);
    }
    self.visit = make<WebVisit>(WebVisit::Plan{
        .address = concat(host, "/oauth/authorize?client_id=", app_id(),
                          "&response_type=token&display=mobile&scope=", scope, "&redirect_uri=", successPage()),
        .guard = host + "/oauth/",
        .onLocation = [](const std::string& location) { mmConnector().onLocation(location); },
        .onLost = [] { mmConnector().finish(std::nullopt); }});
}

void MMConnect::api(const std::string& method, const Value& parameters, RestQueue::OnReply callback,
                    RestQueue::OnReply failure) {
    mmConnector().queue->add({method, parameters, std::move(callback), std::move(failure)});
}

} // namespace game
