#include "showroom/Showroom.h"

#include "app/DialogTable.h"
#include "app/Launch.h"
#include "assets/TesselAssets.h"
#include "core/net/NetworkChecker.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "core/time/DateTimeService.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "player/User.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Saves.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "shell/Language.h"
#include "showroom/Inspection.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"
#include "ui/animation/ArmatureAnimation.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/hint/Hint.h"
#include "ui/root/PopupConnection.h"
#include "ui/root/Root3d.h"
#include "ui/root/Spinner.h"
#include "ui/view/GUIConstructor.h"

namespace game::Showroom {
namespace {

constexpr double PATIENCE_MS = 30'000;
constexpr char OFFLINE_CONFIG[] = R"({"soc": {}, "mobile": "", "initial_user": {"max_life": 5, "life": 5}})";

void raiseRoot() {
    DimensionManager::init();
    DimensionManager::setW_S(DimensionManager::W());
    DimensionManager::setH_S(DimensionManager::H());
    Root3d::initTessel();
    stepUntil([] { return engine().ready(); }, PATIENCE_MS);
    DialogManager::init(Root3d::instance());
    installDialogTable();
    GUIConstructor::initialize(DimensionManager::W(), DimensionManager::H(), 1, 1,
                               TesselAssets::getConstructorArtScale());
    Display::initLayers();
    ArmatureAnimation::init();
    NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_LOST_POPUP, nullptr,
                                    [] { PopupConnection::show(false); });
}

void loadAssets() {
    TesselAssets& assets = TesselAssets::instance();
    assets.init();
    assets.load();
    Spinner::loadTexture();
    stepUntil([&] { return assets.isAllAnimationsLoaded() && Spinner::isLoaded(); }, PATIENCE_MS);
    assets.loadConfig([] {});
    stepUntil([&] { return !assets.getAssets().isLoading(); }, PATIENCE_MS);
}

void makePlayer() {
    GLOBAL_DISPATCHER().on(NetworkEvent::UPDATE_USER, nullptr,
                           [](NetworkEvent& event) { player().updateFromObject(event.param); });
    changeSave([](const Value& save) {
        save["user"].set("mirel_level", MIREL_LEVEL).set("coins", COINS).set("life_time", ServerClock::getUnixTime());
        for (int level = LocationList::LEVELS_OFFSET + 1; level < MIREL_LEVEL; ++level)
            save["levels"].push(Value::object({{"level_id", level}, {"score", 100}, {"stars", 2}, {"win_count", 1}}));
    });
}

bool isStill() {
    const TesselBaseDialog* dialog = DialogManager::currentDialog();
    if (DialogManager::container().isSliding())
        return false;
    return dialog ? dialog->dialogActive : !DialogManager::container().isSheetShown();
}

} // namespace

void open(std::string_view language, const Value& config) {
    loadFonts();
    SharedManager::init();
    DateTimeService::setServerClock(ServerClock::getUnixTime);
    Connection::setConfig(config.orElse(parseJson(OFFLINE_CONFIG)));
    raiseRoot();
    loadAssets();
    Language::loadLanguage(language);
    SoundManager::loadPreferences();
    Hint::init(&Root3d::instance());
    LevelParams::setLevelFile(TesselAssets::instance().getConfig("levels_android"));
    initCatalogs();
    makePlayer();
}

void changeSave(const std::function<void(Value save)>& change) {
    const Value changed = Saves::load("", false);
    change(changed);
    Saves::save(changed);

    const Value save = Saves::load();
    UserLevels::setLevels(save["levels"]);
    UserCraftItems::clear();
    UserCraftItems::setList(save["resources"]);
    UserBoosters::updateFromArray(save["user_boosters"]);
    player().updateFromObject(save["user"]);
    player().resetMirelWorldLevelUp();
}

void changeUser(std::initializer_list<Value::Entry> fields) {
    changeSave([fields](const Value& save) {
        for (const auto& [key, value] : fields)
            save["user"].set(key, value);
    });
}

void giveVip() {
    const Booster& vip = *ShopListItems::getBoosterById(ShopListItems::VIP_SUBSCRIPTION_30_DAY);
    UserBoosters::addToBooster(vip.id(), 1, vip.expiresSec());
}

void copyLevel(int level, int original) {
    Value levels = LevelParams::levelFile();
    levels.set(std::to_string(level), levels[std::to_string(original)]);
}

bool settle() {
    stepFrames(1);
    return stepUntil(isStill, PATIENCE_MS);
}

TesselBaseDialog* show(const DialogRequest& request) {
    DialogManager::showDialog(request);
    return settle() ? DialogManager::find(request.id) : nullptr;
}

bool tap(DisplayObject& node) {
    const std::optional<Point> place = Inspection::touchPlace(node);
    if (!place)
        return false;
    input().down(0, place->x, place->y);
    stepFrames(1);
    input().up(0, place->x, place->y);
    stepFrames(1);
    return true;
}

} // namespace game::Showroom
