#include "app/Launch.h"

#include "app/DialogTable.h"
#include "app/Main.h"
#include "app/ScreenTable.h"
#include "app/boot/PrePreloaderMobile.h"
#include "app/boot/PreloaderView.h"
#include "app/boot/Resources.h"
#include "app/lifecycle/GameDiagnostics.h"
#include "app/practice/Practice.h"
#include "core/config/IpManager.h"
#include "core/config/VersionGame.h"
#include "core/log/Diagnostics.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/text/Fonts.h"

namespace game {
namespace {

Bytes readInstalled(const std::string& path) {
    std::optional<Bytes> file = files().read(path, Root::Install);
    if (!file)
        throw Error(path + " is missing; ./play builds it");
    return std::move(*file);
}

/// Without a host it is an address that fails at once.
std::string configURL(std::string host) {
    while (host.ends_with('/'))
        host.pop_back();
    if (host.empty())
        return "http://?";
    return concat(containsText(host, "://") ? "" : "http://", host, "/mob_assets/assets_", VersionGame::build, "/");
}

} // namespace

void loadFonts() {
    std::vector<std::string> fallbacks;
    const Value list = parseJson(asText(readInstalled("application/fonts.json")));
    for (const Value& font : list.items()) {
        fonts().add(font["name"].toText(), readInstalled(font["file"].toText()));
        if (font["fallback"].truthy())
            fallbacks.push_back(font["name"].toText());
    }
    fonts().setFallbacks(fallbacks);
}

void launch(LaunchOptions options) {
    installDiagnostics();
    if (options.practice)
        installPracticeServices();
    DiagnosticsHost::install(std::make_unique<GameDiagnostics>());
    LocalPushManager::initTimeStartGame();
    LocalPushManager::init();
    Log::add("[PrePreloaderMobile]::constructor");
    Log::add(concat("[PrePreloaderMobile]::onAddedToStageHandler - GameVersion: ", VersionGame::getVersionWithBuild(),
                    " ####################\n"));
    loadFonts();
    stage().overlay()->add(make<PrePreloaderMobile>());
    if (options.shortcut)
        Shortcut::prepareStorage();

    Log::add("[PrePreloaderMobile]::initPreloader");
    installDialogTable();
    installScreenTable();
    Resources::add(Preloader::VIEW_CLASS, [] { return make<PreloaderView>(); });
    Resources::add(Preloader::MAIN_CLASS, [options] { return make<Main>(options); });
    IpManager::setConfigURL(configURL(options.assetHost));
    make<Preloader>();
}

} // namespace game
