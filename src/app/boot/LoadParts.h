#pragma once

#include <map>
#include <string>

namespace game {

/// One weighted share of the start.
struct PreloaderItemInfo {
    double percent() const { return preloaderViewPercent * readyPercent; }

    double preloaderViewPercent = 0; ///< the weight, in percent points of the whole
    double readyPercent = 0;         ///< 0 to 1
    std::string text;
};

struct PreloaderItemType {
    static constexpr const char* SELF = "self";
    static constexpr const char* ASSETS = "assets";
    static constexpr const char* LOAD_ASSETS_ZIP = "LOAD_ASSETS_ZIP";
    static constexpr const char* NETWORK_OK = "NETWORK_OK";
    static constexpr const char* SOCIAL_API_INIT = "SOCIAL_API_INIT";
    static constexpr const char* AUTH_OK = "AUTH_OK";
    static constexpr const char* INIT_USER = "INIT_USER";
};

/// The parts of the start by name, and the percentage that they add up to.
class LoadParts {
public:
    using Map = std::map<std::string, PreloaderItemInfo>;

    /// A part that is there already takes the new weight and text, and keeps its progress.
    void add(const Map& parts);
    /// Throws for an unknown part, and for a fraction that is no number.
    void setProgress(const std::string& name, double fraction, const std::string& text);
    /// 0 to 100. While packs are being downloaded, that part alone.
    int total() const;

private:
    Map _parts;
};

} // namespace game
