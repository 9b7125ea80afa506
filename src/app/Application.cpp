#include "app/Application.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAssetsEvent.h"
#include "core/log/Diagnostics.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangManager.h"
#include "core/util/Printable.h"
#include "engine/base/Error.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/sound/Sound.h"
#include "engine/text/Fonts.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"
#include "level/Card.h"
#include "level/PlayScreen.h"
#include "level/Widgets.h"
#include "match3/host/LevelHost.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelArt.h"
#include "rules/LevelParams.h"
#include "ui/animation/ArmatureAnimation.h"

#include <algorithm>

namespace game {

namespace {

constexpr int BOOSTERS_PER_LEVEL = 3; ///< there is no shop to get more

Bytes readInstalled(const std::string& path) {
    std::optional<Bytes> file = files().read(path, Root::Install);
    if (!file)
        throw Error(path + " is missing; ./play builds it");
    return std::move(*file);
}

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

void loadLanguages() {
    const std::string language = LangManager::validLanguage(app().launch()["language"].toText());
    for (const std::string& code : {std::string(LangManager::EN), language})
        if (const XmlNode* file =
                TesselAssets::instance().getLanguage(code == LangManager::JA ? LangManager::WRONG_JA : code))
            LangManager::addLangXML(*file, code);
    LangManager::switchCurrentLang(language);
}

} // namespace

Ref<Application> Application::launch(int level) {
    installDiagnostics();
    DimensionManager::init();
    loadFonts();
    const auto application = make<Application>();
    levelHost().shell = application;
    application->_root = make<Sprite>();
    engine().createRoot([root = application->_root] { return root; },
                        [application = application.get(), level](DisplayObject*) { application->boot(level); });
    return application;
}

void Application::boot(int level) {
    app().on(App::DEACTIVATE, this, [this] { setBackground(true); });
    app().on(App::ACTIVATE, this, [this] { setBackground(false); });
    ArmatureAnimation::init();

    TesselAssets& assets = TesselAssets::instance();
    const auto start = [this, level] {
        useConfiguration();
        openLevel(level);
    };
    assets.on(TesselAssetsEvent::ANIMATIONS_LOAD_COMPLETE, this,
              [this, &assets, start] { assets.loadConfig(start, this); });
    assets.init();
    assets.load();
}

void Application::useConfiguration() {
    loadLanguages();
    SoundManager::loadPreferences();
    const Value levels = TesselAssets::instance().getConfig("levels_android");
    LevelParams::setLevelFile(levels);
    for (int level = FIRST_LEVEL; levels.has(std::to_string(level)); ++level)
        _levels.push_back(level);
}

void Application::setBackground(bool background) {
    SoundManager::pause(background);
    background ? engine().stop() : engine().start();
    if (FruitGame* game = FruitGame::instance(); game && background)
        game->pause();
}

/// What is on the screen stays, untouchable, until the packs are there.
void Application::openLevel(int level) {
    if (std::exchange(_loading, true))
        return;
    _root->setTouchable(false);
    if (_screen)
        _screen->fruitGame()->stop();

    const LevelAssetNeeds needs = assetNeedsOf(*LevelParams::getLevelById(level));
    std::vector<std::string> names = TesselAssets::addAssets(&needs);
    for (const auto& more : {TesselAssets::addAssets2Part(), PlayScreen::packs()})
        names.insert(names.end(), more.begin(), more.end());
    _nextPacks = TesselAssets::loadNewAssets(
        names, [this, level] { showScreen(level); }, this);
}

void Application::showScreen(int level) {
    _root->removeAll(true);
    ArmatureAnimation::disposeFieldSkeletons();
    if (_packs)
        _packs->purge();
    _packs = std::exchange(_nextPacks, nullptr);
    TesselAssets::instance().setLevelAssets(_packs);

    StandInPlayer& player = *levelHost().player.as<StandInPlayer>();
    for (const int booster : StandInScreen::BOOSTERS)
        player.stock[booster] = BOOSTERS_PER_LEVEL;

    const Ref<LevelParams> params = LevelParams::getLevelById(level);
    _level = params->levelNumber;
    _background = PlayScreen::background(*params);
    _screen = make<PlayScreen>(params, [this](int steps) { openLevel(neighbor(steps)); });
    _root->add(_screen);
    _screen->start(params);
    _root->setTouchable(true);
    _loading = false;
}

void Application::leaveLevel() {
    _screen = nullptr;
    offerLevels("", std::nullopt);
}

void Application::levelWin(Win win) {
    const int stars = levelHost().saves.as<StandInSaves>()->endings.back().stars;
    const bool points = win.gameType == LevelType::GAME_TYPE_DOMINO;
    offerLevels(points ? concat(LangManager::get("score_win_lvl_text"), " ", win.score) : concat(win.score, "%"),
                stars);
}

void Application::offerLevels(std::string score, std::optional<int> starsWon) {
    const auto& records = levelHost().player.as<StandInPlayer>()->records;
    const int bestStars = records.contains(_level) ? records.at(_level).stars : 0;
    _root->removeAll(true);
    Widgets::picture(*_root, _background, {});
    _root->add(make<Card>(
        Card::Content{.title = starsWon ? LangManager::get("win_lvl_title") : LangManager::get("level_text", _level),
                      .text = std::move(score),
                      .stars = starsWon.value_or(bestStars),
                      .left = {"BtnReplay_normal", [this] { openLevel(_level); }},
                      .right = {"BtnPlay_normal", [this] { openLevel(neighbor(1)); }},
                      .close = starsWon ? Card::Action() : [] { app().exit(); }}));
}

int Application::neighbor(int steps) const {
    const auto place = std::find(_levels.begin(), _levels.end(), _level);
    if (place == _levels.end())
        return FIRST_LEVEL;
    return _levels[(place - _levels.begin() + steps + std::ssize(_levels)) % std::ssize(_levels)];
}

} // namespace game
