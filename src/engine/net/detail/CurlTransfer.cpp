/*
 * Runs one call on a libcurl handle within a shared multi handle and gathers its outcome. libcurl
 * pushes header lines, body bytes and upload counts in through headerArrived(), bodyArrived() and
 * sent(), which raise no events; the take methods hand on what has gathered since. A callback that
 * stops the transfer first notes the reason in `_outcome`, and that reason outranks libcurl's own
 * result. Each sign of life restarts the idle timeout that takeOutcome() checks.
 */
#include "engine/net/detail/CurlTransfer.h"

#include "engine/net/HttpEvent.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace eng {

namespace {

constexpr long MOST_REDIRECTS = 5;
constexpr size_t MOST_HEAD_BYTES = 1 << 18; ///< with those of redirects; libcurl itself gives up a little later
/// Beyond this size a reply may be only so many times what was sent of it: no honest one packs that well.
constexpr size_t FREELY_UNPACKED_BYTES = 6 << 20;
constexpr size_t MOST_UNPACKED_PER_BYTE = 20;
// The zero byte counts because libcurl takes these texts as C strings, which end there.
constexpr std::string_view LINE_ENDS("\r\n\0", 3);

constexpr CURLcode INSECURE[] = {CURLE_PEER_FAILED_VERIFICATION, CURLE_SSL_CACERT_BADFILE, CURLE_SSL_ISSUER_ERROR};
constexpr std::pair<CURLcode, int> ERRORS[] = {
    {CURLE_OPERATION_TIMEDOUT, HttpError::TIMEOUT},         {CURLE_COULDNT_RESOLVE_PROXY, HttpError::NO_CONNECTION},
    {CURLE_COULDNT_RESOLVE_HOST, HttpError::NO_CONNECTION}, {CURLE_COULDNT_CONNECT, HttpError::NO_CONNECTION},
    {CURLE_SSL_CONNECT_ERROR, HttpError::NO_CONNECTION},    {CURLE_FAILED_INIT, HttpError::NO_CONNECTION},
    {CURLE_URL_MALFORMAT, HttpError::BAD_ADDRESS},          {CURLE_BAD_FUNCTION_ARGUMENT, HttpError::BAD_ADDRESS},
    {CURLE_TOO_MANY_REDIRECTS, HttpError::STATUS},
};

// What the table does not list counts as broken off, such as a connection that closes in the
// middle of the body. Too many redirects count as a status error, since the status of the last
// redirect is known.
int errorFor(CURLcode result) {
    for (const auto& [code, error] : ERRORS)
        if (code == result)
            return error;
    return HttpError::BROKEN_OFF;
}

/// Whether the text would end its line of the request, and so could add lines of its own.
bool breaksLine(const std::string& text) {
    return text.find_first_of(LINE_ENDS) != text.npos;
}

/// Whether following the redirect would send in the clear what has just been sent encrypted.
bool leavesHttps(CURL* handle, const std::string& location) {
    const char* scheme = nullptr;
    curl_easy_getinfo(handle, CURLINFO_SCHEME, &scheme);
    // A relative location keeps the scheme, so a full http address is what to look for.
    return scheme && lower(scheme) == "https" && lower(location).starts_with("http:");
}

// The larger limit holds: 100 KB received may unpack to 6 MB, and 1 MB received to 20 MB.
bool unpacksToTooMuch(CURL* handle, size_t unpacked) {
    curl_off_t received = 0;
    curl_easy_getinfo(handle, CURLINFO_SIZE_DOWNLOAD_T, &received);
    return unpacked > std::max(FREELY_UNPACKED_BYTES, static_cast<size_t>(received) * MOST_UNPACKED_PER_BYTE);
}

/// The form in which libcurl calls an operation that takes bytes.
template <bool (CurlTransfer::*TAKE)(std::string_view)>
size_t receive(char* bytes, size_t, size_t count, void* transfer) {
    return (static_cast<CurlTransfer*>(transfer)->*TAKE)({bytes, count}) ? count : CURL_WRITEFUNC_ERROR;
}

} // namespace

// A failure here becomes a result that takeOutcome() delivers like any other end. Without a
// handle, setUp() is skipped and adding it fails, which gives CURLE_FAILED_INIT.
CurlTransfer::CurlTransfer(CURLM* multi, HttpCall call)
    : _multi(multi), _handle(curl_easy_init()), _call(std::move(call)) {
    if (_handle && !setUp())
        _result = CURLE_BAD_FUNCTION_ARGUMENT;
    else if (curl_multi_add_handle(_multi, _handle) != CURLM_OK)
        _result = CURLE_FAILED_INIT;
}

CurlTransfer::~CurlTransfer() {
    // The handle must leave the multi handle before it is freed. The header lines go last because
    // libcurl uses the list without copying it.
    curl_multi_remove_handle(_multi, _handle);
    curl_easy_cleanup(_handle);
    curl_slist_free_all(_headerLines);
}

bool CurlTransfer::setUp() {
    const curl_xferinfo_callback onProgress = [](void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t bytes) {
        return static_cast<CurlTransfer*>(self)->sent(bytes);
    };
    curl_easy_setopt(_handle, CURLOPT_URL, _call.url.c_str());
    // libcurl can speak other schemes too, and a redirect could lead to one.
    curl_easy_setopt(_handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(_handle, CURLOPT_FOLLOWLOCATION, static_cast<long>(_call.follow));
    curl_easy_setopt(_handle, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    // libcurl unpacks these itself, so bodyArrived() sees the unpacked bytes.
    curl_easy_setopt(_handle, CURLOPT_ACCEPT_ENCODING, "gzip, deflate");
    if (const char* authorities = std::getenv("SSL_CERT_FILE"); authorities && *authorities)
        curl_easy_setopt(_handle, CURLOPT_CAINFO, authorities);
    // Keeps libcurl from using signals for its timeouts, which does not go well with threads.
    curl_easy_setopt(_handle, CURLOPT_NOSIGNAL, 1L);
    // Giving up on a name server that hangs must not hold up the other transfers.
    curl_easy_setopt(_handle, CURLOPT_QUICK_EXIT, 1L);
    // Otherwise the head of a proxy's answer would be taken for one of the server's.
    curl_easy_setopt(_handle, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    curl_easy_setopt(_handle, CURLOPT_HEADERFUNCTION, &receive<&CurlTransfer::headerArrived>);
    curl_easy_setopt(_handle, CURLOPT_WRITEFUNCTION, &receive<&CurlTransfer::bodyArrived>);
    curl_easy_setopt(_handle, CURLOPT_XFERINFOFUNCTION, onProgress);
    // The progress callback is not called unless this is switched off.
    curl_easy_setopt(_handle, CURLOPT_NOPROGRESS, 0L);
    for (const CURLoption option : {CURLOPT_HEADERDATA, CURLOPT_WRITEDATA, CURLOPT_XFERINFODATA})
        curl_easy_setopt(_handle, option, this);
    setMethod();
    return !breaksLine(_call.method) && setHeaders();
}

void CurlTransfer::setMethod() {
    if (_call.method == "HEAD") {
        // Tells libcurl that no body follows, or it would wait for one.
        curl_easy_setopt(_handle, CURLOPT_NOBODY, 1L);
    } else if (_call.method != "GET") {
        // With the size given, a body may contain zero bytes. libcurl keeps the pointer without
        // copying, so `_call.body` must stay unchanged while the transfer runs.
        curl_easy_setopt(_handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_call.body.size()));
        curl_easy_setopt(_handle, CURLOPT_POSTFIELDS, _call.body.data());
        // The fields above already make it a POST; for a PUT, say, this replaces just the word in
        // the request.
        if (_call.method != "POST")
            curl_easy_setopt(_handle, CURLOPT_CUSTOMREQUEST, _call.method.c_str());
    }
}

bool CurlTransfer::setHeaders() {
    _headerLines = curl_slist_append(_headerLines, "Expect:"); // a body goes out without asking first
    for (const auto& [name, value] : _call.headers) {
        // libcurl sends an empty header for `name;`, whereas `name:` would remove that header.
        const std::string line = name + (value.empty() ? ";" : ": " + value);
        if (breaksLine(line))
            return false;
        _headerLines = curl_slist_append(_headerLines, line.c_str());
    }
    return curl_easy_setopt(_handle, CURLOPT_HTTPHEADER, _headerLines) == CURLE_OK;
}

bool CurlTransfer::headerArrived(std::string_view line) {
    _lastSignOfLife = Clock::now();
    // Counts on across redirects, so a chain of them shares one limit.
    _headBytes += line.size();
    if (_headBytes > MOST_HEAD_BYTES) {
        _outcome.error = HttpError::TOO_LARGE;
        return false;
    }
    if (trimmed(line).empty())
        return headEnded();
    if (line.starts_with("HTTP/")) {
        // A status line opens a new head, and the headers of the one before no longer apply.
        _outcome.headers.clear();
    } else if (const size_t colon = line.find(':'); colon != line.npos) {
        std::string& value = _outcome.headers[std::string(line.substr(0, colon))];
        // Repeated headers are joined: `a` and then `b` give `a, b`.
        value.append(value.empty() ? "" : ", ").append(trimmed(line.substr(colon + 1)));
    }
    return true;
}

// Decides at the empty line whether this head is the final one. Until then `_outcome.code` stays
// 0, so the status of a redirect that is followed is not told.
bool CurlTransfer::headEnded() {
    long code = 0;
    long redirects = 0;
    curl_off_t length = 0;
    curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &code);
    curl_easy_getinfo(_handle, CURLINFO_REDIRECT_COUNT, &redirects);
    curl_easy_getinfo(_handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    const auto location = _outcome.headers.find("Location");
    const bool redirected = code / 100 == 3 && location != _outcome.headers.end() && !location->second.empty();
    // The count covers redirects already followed. After five, the next one is taken as the reply
    // itself.
    const bool follows = redirected && _call.follow && redirects < MOST_REDIRECTS;
    if (follows && leavesHttps(_handle, location->second)) {
        _outcome.insecure = true;
        _outcome.message = "A redirect leads from https to http";
        return false;
    }
    if (code < 200 || follows)
        return true; // another head follows

    _outcome.code = static_cast<int>(code);
    // The length of a compressed reply does not tell what it unpacks to.
    _total = _outcome.headers.contains("Content-Encoding") ? 0 : static_cast<double>(std::max<curl_off_t>(length, 0));
    // The length describes a body that will not come, so it cannot be too large.
    if (_call.method == "HEAD")
        return true;
    // Stops an oversized reply before its body is received.
    if (_total > _call.maxBytes)
        _outcome.error = HttpError::TOO_LARGE;
    return !_outcome.error;
}

bool CurlTransfer::bodyArrived(std::string_view bytes) {
    _lastSignOfLife = Clock::now();
    // Checked with the new piece included but before it is added, so the stored body stays within
    // the limit.
    const size_t size = _outcome.body.size() + bytes.size();
    if (static_cast<double>(size) > _call.maxBytes || unpacksToTooMuch(_handle, size))
        _outcome.error = HttpError::TOO_LARGE;
    else
        _outcome.body.insert(_outcome.body.end(), ByteView(bytes).begin(), ByteView(bytes).end());
    return !_outcome.error;
}

// libcurl calls this at intervals even when nothing moves. Only a changed count is a sign of life,
// or a silent server would not time out. Returning 0 lets the transfer go on.
int CurlTransfer::sent(curl_off_t bytes) {
    if (std::exchange(_bytesSent, bytes) != bytes)
        _lastSignOfLife = Clock::now();
    return 0;
}

std::optional<int> CurlTransfer::takeStatus() {
    if (_outcome.code == 0 || std::exchange(_statusTaken, true))
        return {};
    return _outcome.code;
}

std::optional<CurlTransfer::Progress> CurlTransfer::takeProgress() {
    // Pieces that arrived since the last call are reported as one step.
    if (std::exchange(_bytesTaken, _outcome.body.size()) == _outcome.body.size())
        return {};
    return Progress{static_cast<double>(_bytesTaken), _total};
}

double CurlTransfer::patienceMs() const {
    return _call.idleTimeoutMs - std::chrono::duration<double, std::milli>(Clock::now() - _lastSignOfLife).count();
}

// None while the transfer is under way and still has patience left. The outcome is moved out, so
// it can be taken once.
std::optional<HttpOutcome> CurlTransfer::takeOutcome() {
    if (!_result && patienceMs() > 0)
        return {};
    const CURLcode result = _result.value_or(CURLE_OPERATION_TIMEDOUT);
    // A callback that refused makes libcurl report a write error, which would otherwise hide the
    // noted reason behind "broken off".
    if (result != CURLE_OK && !_outcome.error && !_outcome.insecure) {
        // A redirect may lead to another scheme; libcurl says the same of a reply that is no HTTP at all.
        const bool leftHttp = result == CURLE_UNSUPPORTED_PROTOCOL && _outcome.headers.contains("Location");
        _outcome.insecure = leftHttp || std::count(std::begin(INSECURE), std::end(INSECURE), result) > 0;
        _outcome.error = _outcome.insecure ? 0 : errorFor(result);
        _outcome.message = curl_easy_strerror(result);
    }
    return std::move(_outcome);
}

} // namespace eng
