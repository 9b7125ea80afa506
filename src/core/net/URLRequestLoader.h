#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Object.h"

#include <functional>
#include <string>
#include <string_view>

namespace eng {
class HttpEvent;
class HttpRequest;
} // namespace eng

namespace game {

/// One request of the start-up, which ends in exactly one of its two callbacks. Whoever waits keeps it; disposing it
/// ends the request without a word.
class URLRequestLoader : public Object {
public:
    static constexpr const char* LOG_CH = "[FRAMEWORK][URLRequestLoader]";
    static constexpr double TIMEOUT_MILISECOND = 10'000; ///< to the first bytes of the reply
    static constexpr double IDLE_TIMEOUT_MS = 3000;      ///< between later ones
    static constexpr double DEADLINE_MS = 60'000;        ///< for all: a reply that drips must not hold up the start

    using OnLoaded = std::function<void(Bytes reply)>;

    /// An address without a scheme gets that of the configuration. Without `onError` a failure is thrown.
    URLRequestLoader(std::string_view address, OnLoaded onLoaded, std::function<void()> onError = {},
                     std::string method = "GET");
    ~URLRequestLoader() override;
    void dispose() override;

    /// Once.
    void load();

private:
    void onProgress();
    void onStatus(HttpEvent& event);
    void onComplete(HttpEvent& event);
    void fail(const char* handler, const char* reportInfix);
    void limitSilenceTo(double ms);
    void end();

    std::string _url;
    std::string _method;
    OnLoaded _onLoaded;
    std::function<void()> _onError;
    Ref<HttpRequest> _request;
    int _silence = 0;
    int _deadline = 0;
    bool _receiving = false;
};

} // namespace game
