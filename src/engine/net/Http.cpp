/*
 * Leads each request through a numbered transfer. enqueue() stores it, startWaiting() posts a
 * start for those among the first 16, and start() refuses it, asks a route or hands it to the
 * network. A route's reply comes back through play() and playBody() and finishes in ended(), which
 * drops the transfer and so lets the next one in. Handlers and routes run in between and may close
 * the request, so a transfer is looked up by its number again after they have run.
 */
#include "engine/net/Http.h"

#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/net/HttpRequest.h"
#include "engine/net/detail/CurlTransport.h"
#include "engine/net/detail/HttpOutcome.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Reports.h"

#include <algorithm>

namespace eng {

namespace {

constexpr int MOST_AT_ONCE = 16;

// A status error has no entry of its own, so its text names the status.
std::string reasonFor(int error, int code) {
    static const std::map<int, std::string> REASONS = {
        {HttpError::TIMEOUT, "The server was silent for too long"},
        {HttpError::NO_CONNECTION, "No connection to the server"},
        {HttpError::BAD_ADDRESS, "The address is malformed"},
        {HttpError::BROKEN_OFF, "The reply broke off"},
        {HttpError::TOO_LARGE, "The reply is too large"},
    };
    const auto found = REASONS.find(error);
    return found != REASONS.end() ? found->second : "The server answered with status " + std::to_string(code);
}

/// The end of a call that must not go out, or none.
std::optional<HttpOutcome> refusalOf(const std::string& url) {
    // The colon must come before the other three: in `a/b:c` the slash is first, so there is no
    // scheme.
    const size_t colon = url.find_first_of(":/?#");
    if (colon == 0 || colon == url.npos || url[colon] != ':')
        return HttpOutcome{.error = HttpError::BAD_ADDRESS};
    if (const std::string scheme = lower(url.substr(0, colon)); scheme != "http" && scheme != "https")
        return HttpOutcome{.insecure = true, .message = "Only http and https are allowed"};
    const size_t host = colon + 3;
    if (url.compare(colon, 3, "://") != 0 || std::min(url.find_first_of("/?#", host), url.size()) == host ||
        url.find('\0') != url.npos)
        return HttpOutcome{.error = HttpError::BAD_ADDRESS};
    return {};
}

// A status such as 304 or 404 turns into an error here, unless another error came first. An
// insecure end outranks them all.
HttpEvent lastEventOf(HttpOutcome outcome) {
    if (!outcome.error && !outcome.insecure && outcome.code / 100 != 2)
        outcome.error = HttpError::STATUS;
    HttpEvent event(outcome.insecure ? HttpEvent::SECURITY_ERROR
                    : outcome.error  ? HttpEvent::IO_ERROR
                                     : HttpEvent::COMPLETE);
    event.id = outcome.error;
    event.code = outcome.code;
    // A text that came with the outcome is kept, such as the one from libcurl.
    event.message = outcome.error && outcome.message.empty() ? reasonFor(outcome.error, outcome.code) : outcome.message;
    event.headers = std::move(outcome.headers);
    event.body = std::move(outcome.body);
    return event;
}

} // namespace

Http::Http() = default;

Http::~Http() = default;

void Http::route(std::string prefix, HttpReply always) {
    route(std::move(prefix), [reply = std::move(always)](const HttpCall&) { return reply; });
}

int Http::enqueue(HttpRequest& request, HttpCall call) {
    // Counting up before use makes 1 the first number, which leaves 0 to mean "no transfer" in the
    // request.
    _transfers[++_lastTransfer] = {&request, std::move(call)};
    startWaiting();
    return _lastTransfer;
}

// A number that is already gone is ignored. The transfer leaves the map before startWaiting()
// counts, or its place would still look taken. Its reference to the request lasts until the end of
// this method and may be the last one.
void Http::drop(int transfer) {
    const auto dropped = _transfers.extract(transfer);
    if (!dropped)
        return;
    cancel(dropped.mapped().timer);
    if (_network)
        _network->cancel(transfer);
    startWaiting();
}

// Started transfers keep their places in the count. With 16 under way the next is at place 17 and
// waits; once one of them is dropped it moves up to 16. The flag keeps a transfer from being
// posted twice. Posting instead of calling keeps events out of send().
void Http::startWaiting() {
    int place = 0;
    for (auto& [number, transfer] : _transfers) {
        if (++place > MOST_AT_ONCE)
            return;
        if (!std::exchange(transfer.started, true))
            postReport([this, number = number] { start(number); });
    }
}

void Http::start(int transfer) {
    // The request may have been closed since the start was posted.
    if (!_transfers.contains(transfer))
        return;
    HttpCall call = std::move(_transfers[transfer].call);
    // A refused address ends without an "open" and does not enter the log.
    if (std::optional<HttpOutcome> refusal = refusalOf(call.url))
        return ended(transfer, std::move(*refusal));

    HttpEvent open(HttpEvent::OPEN);
    tell(transfer, open);
    if (!_transfers.contains(transfer))
        return;
    if (simulated())
        _log.push_back(call);
    if (const HttpRoute* answer = routeFor(call.url))
        return askRoute(transfer, call, HttpRoute(*answer)); // a copy: it may replace itself
    if (simulated())
        return ended(transfer, {.error = HttpError::NO_CONNECTION});
    if (!_network)
        _network = std::make_unique<CurlTransport>();
    _network->start(transfer, std::move(call));
}

const HttpRoute* Http::routeFor(const std::string& url) const {
    // Of two prefixes of one address the longer sorts last.
    const auto fits = [&](const auto& entry) { return url.starts_with(entry.first); };
    const auto found = std::find_if(_routes.rbegin(), _routes.rend(), fits);
    return found == _routes.rend() ? nullptr : &found->second;
}

void Http::askRoute(int transfer, const HttpCall& call, const HttpRoute& route) {
    HttpReply reply = {.error = HttpError::NO_CONNECTION}; // stays when the route throws
    guarded([&] { reply = route(call); });
    // A silence longer than the idle timeout, before the reply or between its pieces, replaces the
    // whole reply: with 40000 ms against a limit of 30000, a timeout comes after 30000 and no
    // status is told.
    if (reply.never || std::max(reply.afterMs, reply.pieceMs) > call.idleTimeoutMs)
        reply = {.afterMs = call.idleTimeoutMs, .error = HttpError::TIMEOUT};
    // The route may have closed the request. Indexing the map below would then create an empty
    // transfer.
    if (!_transfers.contains(transfer))
        return;
    if (reply.afterMs > 0) {
        const auto arrive = [this, transfer, reply, limit = call.maxBytes] { play(transfer, reply, limit); };
        // The timer is kept with the transfer so that drop() can cancel it.
        _transfers[transfer].timer = after(reply.afterMs, arrive);
    } else {
        play(transfer, std::move(reply), call.maxBytes);
    }
}

void Http::play(int transfer, HttpReply reply, double maxBytes) {
    // This relies on the order of the constants: those below STATUS mean that no reply came, so no
    // status is told either.
    if (reply.error && reply.error < HttpError::STATUS)
        return ended(transfer, {.error = reply.error});
    statusArrived(transfer, reply.status);
    const auto size = static_cast<double>(reply.body.size());
    // The status has been told by now and the headers are passed on, but the body is left out.
    if (size > maxBytes)
        return ended(transfer, {.error = HttpError::TOO_LARGE, .code = reply.status, .headers = reply.headers});
    playBody(transfer, std::move(reply), 0);
}

// A body of 1000 bytes in pieces of 400 reports 400, 800 and 1000, with two waits in between.
// Without a piece size it arrives at once, and an empty body reports no progress.
void Http::playBody(int transfer, HttpReply reply, size_t arrived) {
    const size_t size = reply.body.size();
    arrived = reply.pieceBytes > 0 ? std::min(arrived + reply.pieceBytes, size) : size;
    if (size > 0)
        bytesArrived(transfer, static_cast<double>(arrived), static_cast<double>(size));
    // The "progress" handler may have closed the request.
    if (arrived < size && _transfers.contains(transfer)) {
        _transfers[transfer].timer = after(reply.pieceMs, [=, this] { playBody(transfer, reply, arrived); });
        return;
    }
    ended(transfer,
          {.error = reply.error, .code = reply.status, .headers = reply.headers, .body = std::move(reply.body)});
}

void Http::statusArrived(int transfer, int code) {
    HttpEvent event(HttpEvent::STATUS);
    event.code = code;
    tell(transfer, event);
}

void Http::bytesArrived(int transfer, double loaded, double total) {
    HttpEvent event(HttpEvent::PROGRESS);
    event.loaded = loaded;
    event.total = total;
    tell(transfer, event);
}

void Http::ended(int transfer, HttpOutcome outcome) {
    const auto found = _transfers.find(transfer);
    if (found == _transfers.end())
        return;
    // It is over before anybody hears of it, so a handler may send the request again.
    const Ref<HttpRequest> request = found->second.request;
    request->_transfer = 0;
    // The local reference keeps the request alive here, as the transfer gives up its own.
    drop(transfer);

    HttpEvent event = lastEventOf(std::move(outcome));
    // complete() is virtual, so a subclass can work on the body before "complete" is raised.
    if (event.type == HttpEvent::COMPLETE)
        request->complete(event);
    else
        request->dispatch(event);
}

// The reference holds the request through the dispatch, since a handler may close it and thereby
// remove the transfer.
void Http::tell(int transfer, HttpEvent& event) {
    if (const auto found = _transfers.find(transfer); found != _transfers.end())
        Ref<HttpRequest>(found->second.request)->dispatch(event);
}

Http& http() {
    return runState<Http>();
}

} // namespace eng
