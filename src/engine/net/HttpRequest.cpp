/*
 * Turns a request's fields into a plain call, hands it to the carrier and keeps the transfer's
 * number, which is what makes the request count as running. send() closes first, so a second call
 * replaces the first. probe() builds on this with a request that closes itself at the first
 * answer.
 */
#include "engine/net/HttpRequest.h"

#include "engine/base/Callback.h"
#include "engine/base/RunState.h"
#include "engine/formats/UrlEncoding.h"
#include "engine/net/Http.h"

namespace eng {

namespace {

// The query belongs before the fragment, and a "?" inside the fragment does not count:
// `/a?x=1#top` with `y=2` becomes `/a?x=1&y=2#top`.
void addQuery(std::string& url, const std::string& query) {
    const size_t end = std::min(url.find('#'), url.size());
    if (!query.empty())
        url.insert(end, (url.find('?') < end ? "&" : "?") + query);
}

HttpCall callOf(const HttpRequest& request) {
    HttpCall call = {.url = request.url,
                     .method = request.method.empty() ? "GET" : upper(request.method),
                     .headers = request.headers,
                     .body = request.body,
                     .idleTimeoutMs = request.idleTimeoutMs,
                     .follow = request.follow,
                     .maxBytes = request.maxBytes};
    if (request.form.isObject() && call.method == "GET") {
        addQuery(call.url, encodeForm(request.form));
    } else if (request.form.isObject()) {
        call.body = encodeForm(request.form);
        // A content type that the caller has set stays, in whatever case its name is written.
        call.headers.emplace("Content-Type", "application/x-www-form-urlencoded");
    }
    return call;
}

} // namespace

void HttpRequest::dispose() {
    close();
    Dispatcher::dispose();
}

void HttpRequest::send() {
    close();
    _transfer = http().enqueue(*this, callOf(*this));
}

void HttpRequest::close() {
    // Looks for a carrier without making one; where none exists, nothing can be running.
    Http* carrier = runStateIfMade<Http>();
    if (const int transfer = std::exchange(_transfer, 0); transfer && carrier) {
        keepForTurn(); // the carrier may be the last to hold it
        carrier->drop(transfer);
    }
}

Ref<HttpRequest> probe(std::string url, double timeoutMs, std::function<void(bool)> onAnswer, Object* owner) {
    const Ref<HttpRequest> request = make<HttpRequest>(std::move(url));
    request->idleTimeoutMs = timeoutMs;
    // The status of a redirect is answer enough.
    request->follow = false;
    const Callback<bool> answer(std::move(onAnswer), owner);
    for (const std::string_view type : {HttpEvent::STATUS, HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR}) {
        request->on(type, request, [self = request.get(), answer, type] {
            // Closing comes before the answer, or a 404 would answer true for its status and then
            // false for its "ioError".
            self->close();
            answer(type == HttpEvent::STATUS);
        });
    }
    request->send();
    return request;
}

} // namespace eng
