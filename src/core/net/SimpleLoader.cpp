/*
 * Turns one HTTP request into a promise of its text. The overload with `params` builds a form
 * request and passes it to the other, which applies the address and method and starts a Load. From
 * there the reply, an error event or the timer settles the promise through end(), which closes the
 * request and disposes the Load first.
 */
#include "core/net/SimpleLoader.h"

#include "core/log/Log.h"
#include "core/log/Secrets.h"
#include "core/net/Reason.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/HttpRequest.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

struct RequestCounter {
    int last = 0;
};

/// One request on its way. It owns the listeners and the timer, so disposing it lets only one of them report.
class Load : public Object {
public:
    Load(Ref<HttpRequest> request, bool checkData)
        : _request(std::move(request)), _name(concat("Request #", ++runState<RequestCounter>().last)),
          _checkData(checkData) {}

    Promise<std::string> start(double timeoutMs) {
        // load() keeps no reference to this object after it returns, so the object has to hold
        // itself while the request runs.
        holdSelf(true);
        if (timeoutMs != 0)
            after(
                timeoutMs, [this] { fail(Reason::TIMEOUT); }, this);
        _request->on(HttpEvent::COMPLETE, this, &Load::onComplete);
        _request->on(HttpEvent::IO_ERROR, this, &Load::onError);
        _request->on(HttpEvent::SECURITY_ERROR, this, &Load::onError);
        Log::add("[SimpleLoader]", _name, "Start URL", Secrets::pathOf(_request->url));
        // A throw from send() becomes a rejection, so the caller gets a promise either way.
        try {
            _request->send();
        } catch (const std::exception& error) {
            Log::e("[SimpleLoader]", _name, "Error", error);
            end().reject({});
        }
        return _result.promise();
    }

private:
    void onComplete(HttpEvent& event) {
        const std::string body = event.text();
        Log::add("[SimpleLoader]", _name, "Response Raw \"" + Log::optimize(body) + "\"", "status", event.code, "size",
                 event.body.size());
        // The whole body is compared, so with the check on "error" is refused, while "Error" or
        // "error: 5" is passed on as a reply.
        if (_checkData && body.empty())
            fail(SimpleLoader::DATA_EMPTY);
        else if (_checkData && body == "error")
            fail(SimpleLoader::DATA_ERROR);
        else
            end().resolve(body);
    }

    void onError(HttpEvent& event) { fail(concat(Reason::NETWORK_ERROR, " ", event.message)); }

    void fail(const std::string& reason) {
        Log::e("[SimpleLoader]", _name, "Error", Secrets::hideInText(reason));
        end().reject(reason);
    }

    const Deferred<std::string>& end() {
        _request->close();
        dispose();
        return _result;
    }

    Ref<HttpRequest> _request;
    std::string _name;
    bool _checkData;
    Deferred<std::string> _result;
};

} // namespace

Promise<std::string> SimpleLoader::load(const std::string& url, const Value& params, const std::string& method,
                                        double timeoutMs, bool checkData) {
    const auto request = make<HttpRequest>();
    request->form = Utils::extend({}, {params});
    return load(url, request, method, timeoutMs, checkData);
}

Promise<std::string> SimpleLoader::load(const std::string& url, const Ref<HttpRequest>& request,
                                        const std::string& method, double timeoutMs, bool checkData) {
    // Both writes go to the caller's own request object, not to a copy, so it shows the new values
    // afterwards.
    if (!url.empty())
        request->url = url;
    // The parameter defaults to "post", so a ready request keeps its own method only when "" is
    // passed.
    if (!method.empty())
        request->method = method;
    return make<Load>(request, checkData)->start(timeoutMs);
}

} // namespace game
