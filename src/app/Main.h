#pragma once

#include "app/Launch.h"
#include "app/boot/Preloader.h"
#include "app/boot/PreloaderModel.h"

namespace game {

class Lifecycle;
struct NetworkEvent;

/// The application object. It starts every service, and joins the chains of the start that run side by side:
///
///     shipped packs copied  + root created     -> the loading screen
///     packs up to date      + root created     -> the start packs load, then texts and catalogs
///     catalogs read         + network's facade -> authentication
///     language ready        + authenticated    -> the login network connects, and the loader reaches 100 %
///
/// Nothing here times out: each chain ends by itself, or tells the player what it waits for.
class Main : public IMain {
public:
    static constexpr const char* LOG_CH = "[Main]";

    explicit Main(LaunchOptions options);
    ~Main() override;

    std::string getBuildVersion() const override;
    void onHidePreloader() override;

private:
    /// Where two chains meet.
    struct Rendezvous {
        /// True for the second to arrive, and for no later one.
        bool arrive() { return ++arrivals == 2; }
        int arrivals = 0;
    };

    void made() override;
    void onAddedToStage();

    // The services.
    void onInit();
    void applyConfiguration();
    void startUpdater();
    void startSocialApi();
    void onSocialAPI_initialized();
    void onSocialApiFailed();
    void probeNetwork();

    // The display.
    void onRootCreated();
    void onResize();

    // The meetings, and what follows from each.
    void allowShowPreloader();
    void allowWorkWithTessel();
    void onTesselAssetsLoaded();
    void initInternalConfigAndResources();
    void allowAuth();
    void onSocialAuthFailed();
    void auth_ok();
    void gameReady();

    void update_user(NetworkEvent& event);
    /// Listens for one event only.
    void once(Dispatcher& source, std::string_view type, void (Main::*handler)());

    LaunchOptions _options;
    PreloaderModel _preloaderModel;
    Ref<UpdateManagerMobile> _updater;
    Ref<Lifecycle> _lifecycle;

    Rendezvous _allowShowPreloader;
    Rendezvous _allowTessel;
    Rendezvous _allowAuth;
    Rendezvous _allowGameReady;
};

} // namespace game
