#pragma once

#include "core/net/URLRequestLoader.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace game {

/// Fetches the configuration document and fills Config with it. The last good one is kept in storage for starts
/// without a network; with neither, it tells the player and tries on until it has one.
class ConfigLoader : public Object {
public:
    static constexpr double RETRY_MS = 1500;

    using OnLoaded = std::function<void(const Value& document)>;

    /// Whether the document's VERSION is below the build. A text is compared letter by letter; none passes.
    static bool isTooOld(const Value& document, const std::string& build);

    /// `onLoaded` comes once for each load.
    explicit ConfigLoader(OnLoaded onLoaded) : _onLoaded(std::move(onLoaded)) {}

    /// The first load. Throws for an empty address.
    void load(const std::string& address);
    /// With `force` it asks the server even when the device knows of no network.
    void loadConfigMobile(bool force = false);
    /// Unless it is on the screen already. It goes when this is disposed.
    void showNoConnectionAlert();
    void dispose() override;

private:
    void onConfigLoadCompete(Bytes reply);
    void loadMobileConfigFromFS();
    void apply(const Value& document);

    OnLoaded _onLoaded;
    std::string _url;
    Ref<URLRequestLoader> _request;
    int _alert = 0; ///< 0 when none is shown
};

} // namespace game
