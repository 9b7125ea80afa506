#pragma once

#include "engine/net/HttpCall.h"
#include "engine/net/detail/HttpOutcome.h"

#include <chrono>
#include <curl/curl.h>
#include <optional>

namespace eng {

/// One call on the network's thread: sets libcurl up for it and gathers the reply.
class CurlTransfer {
public:
    using Clock = std::chrono::steady_clock;

    struct Progress {
        double loaded;
        double total;
    };

    /// Joins `multi` for as long as it lives.
    CurlTransfer(CURLM* multi, HttpCall call);
    CurlTransfer(const CurlTransfer&) = delete;
    ~CurlTransfer();

    // What is new since the last question.
    std::optional<int> takeStatus();
    std::optional<Progress> takeProgress();

    // The end.
    bool uses(const CURL* handle) const { return handle == _handle; }
    void finish(CURLcode result) { _result = result; }
    /// What is left of the silence that the call allows.
    double patienceMs() const;
    /// None while it runs.
    std::optional<HttpOutcome> takeOutcome();

private:
    bool setUp();
    void setMethod();
    bool setHeaders();
    bool headerArrived(std::string_view line);
    bool headEnded();
    bool bodyArrived(std::string_view bytes);
    int sent(curl_off_t bytes);

    CURLM* _multi;
    CURL* _handle;
    curl_slist* _headerLines = nullptr;
    HttpCall _call;
    HttpOutcome _outcome;
    std::optional<CURLcode> _result;
    Clock::time_point _lastSignOfLife = Clock::now();
    curl_off_t _bytesSent = 0;
    size_t _headBytes = 0;
    double _total = 0;
    bool _statusTaken = false;
    size_t _bytesTaken = 0;
};

} // namespace eng
