#pragma once

#include "app/boot/ConfigLoader.h"
#include "app/boot/LoadParts.h"
#include "engine/display/Sprite.h"

namespace game {

/// What the loader needs of the application object. That begins its own start when it comes onto the stage, and waits
/// for GAME_ALLOW_INIT.
class IMain : public Sprite {
public:
    virtual std::string getBuildVersion() const = 0;
    /// Once, after 100 % was shown.
    virtual void onHidePreloader() = 0;
};

/// What the loader needs of its view.
class IPreloaderView : public Dispatcher {
public:
    /// The view has shown 100 % long enough.
    static constexpr const char* COMPLETE = "complete";

    virtual void init() = 0;
    virtual void setPercent(double percent) = 0;
    virtual void setText(const std::string& text) = 0;
};

/// The loader. It fetches the configuration, makes its view and the application object, and lets that one initialise
/// once the configuration fits the build. Then it adds up what the parts of the start report, eases the shown
/// percentage toward the sum, and at 100 hands over. It lives by itself until it is disposed.
class Preloader : public Object {
public:
    static constexpr const char* LOG_CH = "[FRAMEWORK][PRELOADER]";
    /// On the application object.
    static constexpr const char* GAME_ALLOW_INIT = "GAME_ALLOW_INIT";
    /// On the stage: the loading screen is there, so the splash may go.
    static constexpr const char* VIEW_ADDED_MOBILE = "VIEW_ADDED_MOBILE";

    // The names under which Resources knows the two classes.
    static constexpr const char* VIEW_CLASS = "core.PreloaderView";
    static constexpr const char* MAIN_CLASS = "Main";

    /// None before it is made and after it is disposed.
    static Preloader* getInterface();

    void registerLoadParts(const LoadParts::Map& parts) { _parts.add(parts); }
    void setLoadPartProgress(const std::string& name, double fraction, const std::string& text) {
        _parts.setProgress(name, fraction, text);
    }
    void setText(const std::string& text);
    void dispose() override;

private:
    void made() override;

    // The start.
    void onFirstFrame();
    void createView();
    void createApplication();
    void onLoadConfigCheck();
    void verifyConfigVersion();

    // The percentage.
    void onEnterFrameAnimation();
    void updatePercent();
    void finish();

    Ref<ConfigLoader> _config;
    Ref<IPreloaderView> _view;
    Ref<IMain> _application;
    LoadParts _parts;
    bool _configLoaded = false;
    int _realPercent = 0;
    double _shownPercent = 0;
    int64_t _computedAtMs = 0;
    int64_t _steppedAtMs = 0;
};

} // namespace game
