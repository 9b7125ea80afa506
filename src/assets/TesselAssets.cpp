#include "assets/TesselAssets.h"

#include "assets/HoldFrame.h"
#include "assets/LevelAssetNeeds.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/sound/Sound.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace game {

namespace {

constexpr char SOUNDS_FOLDER[] = "sounds";
constexpr char CONFIG_FOLDER[] = "config";
constexpr char MAP_DECAY_PACK[] = "AnimDecayMap";

/// Japanese is "ja" to the game, so its captions are the English ones.
constexpr std::string_view CAPTION_LANGUAGES[] = {"de", "en", "ru", "es", "fr", "it", "jp", "ko", "pt"};

/// Their documents come in the size of the art, at either resolution.
constexpr std::string_view UNSCALED_SKELETONS[] = {
    "BeeAnimation",
    "AnimBeehive",
    "MagcButtonsAnim",
    "AnimBuffPopup",
    "CommonElements",
    "AnimAmuletAll",
    "AnimFogAll",
    "AnimBombAll",
    "AnimFrogs",
    "AnimFlowers",
    "AnimBall",
    "AnimMosaic",
    "AnimButterflyAll",
    "VineExplosion",
    "Blue5ActionCursor",
    "Bottles5BottleBiege",
    "Green5ActionLeafs",
    "Green5LightAnimation",
    "Green5Match",
    "Green5Top",
    "Match4",
    "Match5Idle",
    "Purpple5Action",
    "Purpple5LightingAnimation",
    "Purpple5Start",
    "Red5Explosion",
    "Yellow5Action",
    "BiegeMatchT",
    "BlueMatchT",
    "GreenMatchT",
    "PurppleMatchT",
    "RedMatchT",
    "YellowMatchT",
    "BiegeMatchLStart",
    "BlueMatchLStart",
    "GreenMatchLStart",
    "PurppleMatchLStart",
    "RedMatchLStart",
    "YellowMatchLStart",
    "Green5Match_Idle",
    "Green5Top_Right",
    "Blue5ActionMeteor",
    "AnimBox",
    "AnimSpirit",
    "AnimJewel",
    "AnimVoodooDoll",
};

constexpr std::string_view LENGTH_KEYS[] = {"x", "y", "pX", "pY"};
/// What an exported skeleton says when nobody chose a fade.
constexpr double DEFAULT_FADE_IN_TIME = 0.3;

template <class List>
bool holds(const List& list, std::string_view name) {
    return std::find(std::begin(list), std::end(list), name) != std::end(list);
}

/// The progress callback of somebody who only waits for the end.
AssetManagerZip::Progress atEnd(std::function<void()> action) {
    return [action = std::move(action)](double ratio) {
        if (ratio == 1)
            action();
    };
}

} // namespace

TesselAssets& TesselAssets::instance() {
    return runState<TesselAssets>();
}

void TesselAssets::made() {
    SoundManager::setSource([](const std::string& name) -> Ref<Sound> { return instance().getSound(name); });
}

void TesselAssets::init() {
    const PackNames names = TesselAtlas::getStartGameAtlas();
    for (const std::string& name : names)
        _assets->enqueue(packPath(name));
    Log::add("[TesselAssets]::loadNewAssets - init", join(names, ","));
    _assets->enqueue(SOUNDS_FOLDER);
}

void TesselAssets::load(AssetManagerZip::Progress onProgress, Object* owner) {
    if (std::exchange(_isLoading, true))
        return;
    Log::add("[TesselAssets]::onPreloaderLowProgress");
    const auto report = [this, loadingScreen = Callback<double>(std::move(onProgress), owner)](double ratio) {
        loadingScreen(ratio);
        if (ratio == 1)
            finishStartLoad();
    };
    _assets->loadQueue(report, this);
}

void TesselAssets::finishStartLoad() {
    Log::i("[TesselAssets]::onPreloaderProgress - COMPLETE");
    Log::add("[TesselAssets]::onLoadAnimationsProgress");
    fitDocumentsToArt(*_assets);
    _isAllAnimationsLoaded = true;
    Log::add("[TesselAssets]::loadAnimationsComplete - ANIMATIONS_LOAD_COMPLETE");
    emit(TesselAssetsEvent::ANIMATIONS_LOAD_COMPLETE);
}

void TesselAssets::loadConfig(std::function<void()> callback, Object* owner) {
    const auto finish = [onLoaded = Callback<>(std::move(callback), owner)] {
        Log::add("[TesselAssets]::loadConfig");
        onLoaded();
    };
    _assets->enqueue(CONFIG_FOLDER);
    _assets->loadQueue(atEnd(finish), this);
}

Ref<AssetManagerZip> TesselAssets::loadNewAssets(const PackNames& names, AssetManagerZip::Progress onProgress,
                                                 Object* owner) {
    Log::add("[TesselAssets]::loadNewAssets -", join(names, ","));
    auto manager = make<AssetManagerZip>();
    Log::add("[TesselAssets]::loadStart");
    for (const std::string& name : names)
        if (!name.empty())
            manager->enqueue(packPath(name));

    // An empty queue ends at once, and the caller does not hold the manager yet: hence the timer.
    manager->loadQueue([caller = Callback<double>(std::move(onProgress), owner)](double ratio) {
        if (ratio < 1)
            return caller(ratio);
        Log::add("[TesselAssets]::onLoadedProgress");
        after(1, [caller] { caller(1); });
    });
    return manager;
}

Ref<AssetManagerZip> TesselAssets::loadNewAssets(const PackNames& names, std::function<void()> onLoaded,
                                                 Object* owner) {
    const auto finish = [names, onLoaded = std::move(onLoaded), owner] {
        Log::add("[TesselAssets] assets loaded:", join(names, ","));
        holdFrame(onLoaded, 1, owner);
    };
    return loadNewAssets(names, atEnd(finish), owner);
}

std::string TesselAssets::packPath(std::string_view name) {
    return concat("art/", name, ".zip");
}

TesselAssets::PackNames TesselAssets::addAssets(const LevelAssetNeeds* level) {
    return level ? packsOf(*level) : PackNames();
}

TesselAssets::PackNames TesselAssets::addAssets2Part() {
    return {TesselAtlas::POPUP_MAGIFICATION, TesselAtlas::POPUP_WIN, TesselAtlas::LOCALES};
}

Ref<Texture> TesselAssets::getTexture(std::string_view name) const {
    Ref<Texture> texture = _assets->getTexture(name);
    return texture || !_levelAssets ? texture : _levelAssets->getTexture(name);
}

Ref<DisplayObject> TesselAssets::getImage(std::string_view name) const {
    if (Ref<Texture> texture = getTexture(name))
        return make<Image>(std::move(texture));
    Log::e("[TesselAssets]", "::getImage image not found", name);
    return createQuadRect(1, 1);
}

Ref<Image> TesselAssets::getSkin(std::string_view name) const {
    if (Ref<Texture> texture = getTexture(name))
        return make<Image>(std::move(texture));
    if (name.empty())
        Log::w("[TesselAssets]::getSkin [", name, "] - not found", stackTrace());
    else
        Log::w("[TesselAssets]::getSkin [", name, "] - not found");
    return nullptr;
}

Atlas* TesselAssets::getAtlas(std::string_view name) const {
    Atlas* atlas = _assets->getTextureAtlas(name);
    return atlas ? atlas : additionalAssets().getTextureAtlas(name);
}

Value TesselAssets::getConfig(std::string_view name) const {
    Value document = _assets->getObject(name);
    if (document.isNone())
        document = additionalAssets().getObject(name);
    if (document.isNone())
        Log::e("[TesselAssets]::getConfig - Not found config:", name);
    return document;
}

std::string TesselAssets::getLocaleAtlasName(std::string_view name) {
    const std::string language = LangManager::currentLanguageName();
    return concat(name, "_", holds(CAPTION_LANGUAGES, language) ? language : LangManager::EN);
}

Ref<Quad> TesselAssets::createQuadRect(double width, double height, Color color, double alpha) {
    return make<Quad>(width, height, color, alpha);
}

double TesselAssets::getConstructorArtScale() {
    return DimensionManager::HD() ? DimensionManager::CONSTRUCTOR_ART_SCALE_HD
                                  : DimensionManager::CONSTRUCTOR_ART_SCALE_MOBILE_SD;
}

double TesselAssets::getSkeletonScale(std::string_view name) {
    return holds(UNSCALED_SKELETONS, name) ? 1 : getConstructorArtScale();
}

void TesselAssets::scaleJSON(Value object, double k) {
    if (object.isList()) {
        for (const Value& item : object.items())
            scaleJSON(item, k);
    } else if (object.isObject()) {
        for (const std::string_view key : LENGTH_KEYS)
            if (object[key].isNumber())
                object.set(key, roundHalfUp(object[key].toNumber() * k * 100) * 0.01);
        if (object["fadeInTime"].toNumber() == DEFAULT_FADE_IN_TIME)
            object.set("fadeInTime", 0);
        for (const Value::Entry& entry : object.entries())
            scaleJSON(entry.value, k);
    }
}

void TesselAssets::fitDocumentsToArt(const AssetStores& assets) {
    if (DimensionManager::HD())
        return;
    for (const std::string& name : assets.getObjectNames())
        scaleJSON(assets.getObject(name), getSkeletonScale(name));
}

void TesselAssets::loadTutorialAssets() {
    _tutorialAssets = loadNewAssets({TesselAtlas::TUTORIAL_ATLAS_NAME_MOB});
}

void TesselAssets::loadMapAnim(std::function<void()> callback, Object* owner) {
    const auto guardedCallback = [callback = std::move(callback)] {
        try {
            callback();
        } catch (const std::exception& error) {
            Log::e("[TesselAssets]::onAnimMapProgress", error);
        }
    };
    if (_assets->getTextureAtlas(MAP_DECAY_PACK))
        return guardedCallback();
    _waitingForMapAnim.emplace_back(guardedCallback, owner);
    if (_waitingForMapAnim.size() > 1)
        return;
    _assets->enqueue(packPath(MAP_DECAY_PACK));
    _assets->loadQueue(atEnd([this] { finishMapAnim(); }), this);
}

void TesselAssets::finishMapAnim() {
    for (const Callback<>& callback : std::exchange(_waitingForMapAnim, {}))
        callback();
}

void TesselAssets::clearAssetsAnimations() {
    Log::add("[TesselAssets]::clearAssetsAnimations");
    _assetsAnimation->purge();
}

} // namespace game
