#include "app/boot/Preloader.h"

#include "analytics/Statistic.h"
#include "app/boot/Resources.h"
#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "core/log/BugReporter.h"
#include "core/log/SimpleLogger.h"
#include "core/log/TraceLog.h"
#include "core/time/DateUtil.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/services/Services.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"
#include "state/LaunchVarsHelper.h"

namespace game {
namespace {

constexpr double CONFIG_CHECK_MS = 34;
constexpr int64_t TOTAL_PERIOD_MS = 200;
constexpr int64_t ONE_PERCENT_DRAW_TIME = 17;
constexpr double VIEW_PERCENT_INC_VALUE = 0.25;
constexpr double WIDE_GAP = 5; ///< percent points, above which a step closes a fifth of the gap

struct Current {
    Weak<Preloader> loader;
};

template <class... A>
std::string line(const A&... parts) {
    return concat(Preloader::LOG_CH, parts...);
}

/// Says which step it was before the failure passes on.
template <class Step>
void reportingAs(const char* failure, Step step) {
    try {
        step();
    } catch (const std::exception&) {
        BugReporter::errorReport(line(failure), std::current_exception());
    }
}

template <class Interface>
Ref<Interface> create(const char* name) {
    const Ref<Object> object = Resources::get(name)();
    return &dynamic_cast<Interface&>(*object);
}

void logSystem() {
    const auto& device = services().device();
    SimpleLogger::i(line("::init - Local Time: ", DateUtil::getCurrentDateString()));
    SimpleLogger::i(line("::init - OS: ", device.os, ", Manufacturer: ", device.manufacturer,
                         ", Version: ", device.runtimeVersion, ", Screen: ", stage().width(), "x", stage().height(),
                         ", DPI: ", device.dpi));
    SimpleLogger::i(line("::init - JS not available"));
}

/// Only for whoever watches the console of a real run.
void traceMemory() {
    constexpr double MEGABYTE = 1024 * 1024;
    if (!simulated())
        TraceLog::log(concat("[PRELOADER] Memory: ", fixed(memoryInUse() / MEGABYTE, 2), "Mb"));
}

} // namespace

Preloader* Preloader::getInterface() {
    return runState<Current>().loader;
}

void Preloader::made() {
    holdSelf(true);
    runState<Current>().loader = this;
    Statistic::trackStatistic("preloaderCreate", 0);
    app().onUncaught(BugReporter::uncaughtErrorHandler);
    traceMemory();
    Statistic::trackStatistic("preloaderAdded");

    logSystem();
    LaunchVarsHelper::init(app().launch());
    _parts.add({{PreloaderItemType::SELF, {1}}});
    app().on(App::FRAME, this, &Preloader::onFirstFrame);
    app().keepAwake(true);
    Statistic::trackStatistic("preloaderInit");

    _config = make<ConfigLoader>([this](const Value& document) {
        SimpleLogger::i(line("::onLoadedConfig"));
        Resources::setConfigDataObject(document);
        _configLoaded = true;
    });
    _config->load(IpManager::configURL() + Config::CONFIG_JSON);
}

void Preloader::setText(const std::string& text) {
    if (!_view)
        BugReporter::errorReport(line("::setText - View::null"));
    _view->setText(text);
}

void Preloader::dispose() {
    runState<Current>().loader = nullptr;
    _view = nullptr;
    _application = nullptr;
    Statistic::trackStatistic("preloaderRemove", 100);
    holdSelf(false);
    Object::dispose();
}

/// The window is open by now. The slower work begins while a worker decodes the splash.
void Preloader::onFirstFrame() {
    app().off(App::FRAME, this, &Preloader::onFirstFrame);
    setLoadPartProgress(PreloaderItemType::SELF, 1, "...");
    createView();
    createApplication();
    onLoadConfigCheck();
}

void Preloader::createView() {
    Statistic::trackStatistic("preloaderViewLoaded");
    reportingAs("::onLoadedView - Create View", [this] {
        _view = create<IPreloaderView>(VIEW_CLASS);
        _view->init();
    });
    Statistic::trackStatistic("preloaderViewCreate");
    setText("Waiting for connection");
    traceMemory();
    _steppedAtMs = nowMs();
    app().on(App::FRAME, this, &Preloader::onEnterFrameAnimation);
}

void Preloader::createApplication() {
    SimpleLogger::i(line("::onLoadAPP"));
    traceMemory();
    Statistic::trackStatistic("preloaderGame", _realPercent);
    reportingAs("::onLoadAPP - Game Main Class", [this] { _application = create<IMain>(MAIN_CLASS); });
    _application->setVisible(false);
    BugReporter::setErrorEventDispatcher(_application);
    Statistic::trackStatistic("preloaderGameCreate", _realPercent);
    stage().overlay()->addAt(_application, 0);
}

void Preloader::onLoadConfigCheck() {
    if (_configLoaded)
        return verifyConfigVersion();
    after(
        CONFIG_CHECK_MS, [this] { onLoadConfigCheck(); }, this);
}

void Preloader::verifyConfigVersion() {
    SimpleLogger::i(line("::onLoadConfigCheck"));
    const Value document = Resources::configDataObject();
    const std::string build = _application->getBuildVersion();
    const std::string versions = concat("Config Version: ", document["VERSION"], ", Build Version: ", build);
    SimpleLogger::i(line("::verifyConfig - ", versions));
    if (!ConfigLoader::isTooOld(document, build)) {
        discard(_config);
        return _application->emit(GAME_ALLOW_INIT);
    }

    SimpleLogger::e(line("::onInit - Wrong ", versions));
    _configLoaded = false;
    _config->showNoConnectionAlert();
    onLoadConfigCheck();
    after(
        ConfigLoader::RETRY_MS, [this] { _config->loadConfigMobile(true); }, this);
}

void Preloader::onEnterFrameAnimation() {
    const int64_t now = nowMs();
    if (_realPercent < 100 && now - _computedAtMs >= TOTAL_PERIOD_MS) {
        _computedAtMs = now;
        updatePercent();
    }
    const double gap = _realPercent - _shownPercent;
    if (gap <= 0 || (now - _steppedAtMs <= ONE_PERCENT_DRAW_TIME && _realPercent < 100))
        return;
    _steppedAtMs = now;
    _shownPercent = std::min(_shownPercent + (gap > WIDE_GAP ? gap / WIDE_GAP : VIEW_PERCENT_INC_VALUE), 100.0);
    if (_shownPercent == 100)
        finish();
    reportingAs("::onEnterFrameAnimation - View::setPercent", [this] { _view->setPercent(_shownPercent); });
}

void Preloader::updatePercent() {
    const int total = _parts.total();
    const int before = std::exchange(_realPercent, total);
    if (total > before)
        Statistic::trackStatistic("preloaderProgress", total);
    else if (total < before)
        _view->setPercent(_shownPercent = total);
}

void Preloader::finish() {
    app().off(App::FRAME, this, &Preloader::onEnterFrameAnimation);
    _view->on(IPreloaderView::COMPLETE, this, [application = _application] {
        application->setVisible(true);
        application->onHidePreloader();
    });
}

} // namespace game
