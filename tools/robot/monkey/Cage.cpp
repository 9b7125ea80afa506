#include "robot/monkey/Cage.h"

#include "app/practice/PracticeVideo.h"
#include "core/events/BodyEvent.h"
#include "core/log/Log.h"
#include "engine/io/Files.h"
#include "engine/services/Services.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "kit/Packs.h"
#include "player/saves/Saves.h"
#include "robot/monkey/Unused.h"
#include "showroom/Adverts.h"
#include "showroom/Mines.h"
#include "state/Dispatchers.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <filesystem>

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr double RELAUNCH_MS = 2000;
constexpr double BACKGROUND_FRAME_MS = 1000;
constexpr double SLOW_FRAME_RATE = 10; ///< with longer frames the engine stretches time
constexpr int SUPPORT_GIFT = 30;       ///< coins
constexpr std::int64_t MUCH_ROOM = 1'000'000'000;

/// Of a launch by another game's link.
const std::vector<std::string> PROMOTIONS = {"--knobel_mix_promo=market://details?id=knobel",
                                             "--wistera_mix_promo=market://details?id=wistera",
                                             "--wistera_mix_promo3=market://details?id=wistera"};

/// With these the error log tells of a server or a store that has failed, which the monkey makes them do, or of a case
/// that the game provides for.
constexpr std::string_view EXPECTED_ERRORS[] = {
    // Of the loaders.
    "Error Perform Request",
    "onErrorHandler - Error:",
    "onPingTimeout",
    "onCompleteHandler - PARSE ERROR",
    "[URLRequestLoader]::on",
    "Error Parse recieved",
    "[SimpleLoader] Request",
    "[ImageLoaderA] ::onError",
    "e.message: no picture",
    "[ImageLoader]::onError",
    "[LogLoader]::onIOError",
    "::onErrorServerXML",
    // Of those who asked.
    "Error Call Server API No Network Available",
    "Error Call Server API Not Ready",
    "Error Parse Response JSON",
    "Error Parse Mobile Server Response",
    "Error Send Save To Social Server",
    "Error Get Daily Bonus",
    "Error Request Roll Data For Friend Retry",
    "Error No Daily Bonus In Reply", // the first answer was lost
    "Error Load Texts",
    "Error Coins Prices Unavailable",
    "Unknown Mine", // the server knows nothing of the sample mine
    // A demand for an update can open its dialog before the spinner's picture has loaded.
    "[Spinner] ::Error texture",
    // The friends who were beaten are counted again for the dialog, and their scores may be gone by then.
    "[PopupBeatRecord] Error No Friend Found",
    // The windows of a start say when they have nothing to offer.
    "Try show window for actions",
    "No windows to show on start game",
    // These two show gifts that no server sends, so taking one is an error.
    "not use PopupGiftPayed",
    "not use PopupBonusPrize",
    // A file has gone bad.
    "onParseErrorZip",
    "Error Decode Data",
    "::parseConfig - Error parse",
    // The disk is full.
    "SharedManager flush error",
    "is not yet on the disk as",
    "Cannot store config.json",
    "writeFile cannot write",
    "Cannot copy",
    "need more free space on storage device",
    // They accompany the line with the exception.
    "***GlobalErrorHandler***",
    "[Autolog]::sendLogToServer",
};

bool isExpected(const std::string& line) {
    return std::ranges::any_of(EXPECTED_ERRORS, [&](std::string_view words) { return line.find(words) != line.npos; });
}

/// The addresses in a stack trace tell runs apart that do the same.
std::string withoutTrace(const std::string& line) {
    return line.substr(0, line.find("\tat "));
}

/// Tells the ledger of a film before the game hears of it.
class WatchedVideo : public PracticeVideo {
public:
    explicit WatchedVideo(Ledger& ledger) : _ledger(ledger) {}

    Promise<> show(const std::string& provider) override {
        const Promise<> watched = PracticeVideo::show(provider);
        watched.then([this] { _ledger.noteFilm(); }, [] {}, this);
        return watched;
    }

private:
    Ledger& _ledger;
};

} // namespace

Cage::Cage(std::uint64_t seed, Diary& diary, bool keepsLog)
    : diary(diary), dice(seed), _keepsLog(keepsLog), _isServerHere(dice.chance(0.5)) {}

Cage::~Cage() {
    end();
}

// The process

void Cage::launch(const Value& user) {
    begin(0, user);
}

void Cage::killAndLaunch(double pauseMs) {
    drive().freeze();
    relaunch(pauseMs);
}

void Cage::killAtWriteAndLaunch(int writes, double pauseMs) {
    if (drive().freezeAtWrite(writes, RELAUNCH_MS))
        relaunch(pauseMs);
}

void Cage::relaunch(double pauseMs) {
    const double nextStartMs = wallMs() + pauseMs;
    end();
    drive().thaw();
    begin(nextStartMs, {});
}

void Cage::spoilFile() {
    const double nextStartMs = wallMs() + RELAUNCH_MS;
    end();
    diary.note("a file has gone bad: ", drive().spoilFile(dice));
    begin(nextStartMs, {});
}

void Cage::changeMachine(double pauseMs) {
    const double nextStartMs = trueMs() + pauseMs;
    drive().freeze();
    end();
    drive().thaw();
    ledger.leaveMachine();
    household.changeMachine(dice);
    diary.note("on machine ", household.machine().name);
    const bool isNew = drive().isNew();
    begin(nextStartMs + household.machine().clockErrorMs, {});
    if (!isNew)
        return;
    mendAll();
    if (!kit::stepToHandOver())
        throw Error("The game does not start on a new machine");
    till.isMoody = true;
}

/// A wall clock of 0 leaves the simulation's own day.
void Cage::begin(double wallClockMs, const Value& user) {
    fs::create_directories(drive().storage());
    _run.emplace(kit::withPacks({.backend = Backend::Null,
                                 .seed = dice.below(1 << 30),
                                 .storageDir = drive().storage(),
                                 .arguments = dice.chance(0.3) ? PROMOTIONS : std::vector<std::string>()}));
    if (wallClockMs != 0)
        setWallClock(wallClockMs);
    if (!_servers)
        setUpServers();
    if (_servers->settings().banner.isObject())
        Showroom::sampleBanner(); // for the route to its picture
    services().setFact("reachable", _isReachable);
    Log::setEnabled(false);
    kit::launchGame(*_servers, {.user = user, .options = {.practice = true}});
    till.install();
    household.install();
    services().install(make<WatchedVideo>(ledger));

    _watch = make<Watch>();
    ledger.watchRun(*_watch);
    ledger.doubtClock();
    // The game asks for its prices between filling the catalogs and reading the save, whose lives depend on them.
    till.onPricesAsked = [this, isDue = true, hasBlockedLevels = dice.chance(0.15),
                          hasCrowdedLevels = dice.chance(0.2)]() mutable {
        if (!std::exchange(isDue, false))
            return;
        if (hasMines)
            Showroom::openMines();
        if (hasBlockedLevels)
            Unused::blockLevels();
        if (hasCrowdedLevels)
            Unused::crowdLevels();
    };
    if (_keepsLog)
        for (const Log::Level level : {Log::Level::Plain, Log::Level::Info, Log::Level::Warning})
            Log::setHook(level, [this](Printables words) { diary.note("    ", joined(words)); });
    for (const DialogId id : DialogManager::rows())
        dialogsKnown.insert(id.toString());
}

void Cage::end() {
    if (_run)
        ledger.noteEnd();
    discard(_watch);
    _run.reset();
}

void Cage::setUpServers() {
    _servers.emplace();
    _servers->settings().now = [this] {
        return static_cast<std::int64_t>((_isServerHere ? wallMs() : trueMs()) / 1000);
    };
    if (_isServerHere)
        _servers->settings().address = "http://127.0.0.1:8080";
    _servers->settings().configuration.set("store_link", Value::object()); // or a rating has nowhere to go
    // These come after the server's own handlers, and read what they have answered.
    backend::GameServer& server = _servers->backend().gameServer;
    ledger.accountOf = [this](const std::string& person) { return _servers->account(person); };
    const auto noteBonus = [this](Claim::Kind kind) {
        return [this, kind](backend::Command& command) {
            if (const Value bonus = command.reply["daily_bonus"]; bonus.isObject())
                ledger.noteBonus(command.userId, bonus["list"][bonus["active"].toText()], bonus["number"].toInt(),
                                 kind);
        };
    };
    server.on("auth", noteBonus(Claim::Kind::Offered));
    server.on("accept_daily_bonus", noteBonus(Claim::Kind::Owed));
    const auto noteGifts = [this](backend::Command& command) {
        for (const Value& reward : command.reply["mail_rewards"].items())
            ledger.noteReward(command.userId, reward);
    };
    for (const char* act : {"accept", "auth"})
        server.on(act, noteGifts);
    server.on("auth", [this](backend::Command& command) {
        ledger.noteLogin(command.userId, command.reply.has("user_boosters"));
    });
}

// Time

void Cage::pass(double ms) {
    passUntil([] { return false; }, ms);
}

bool Cage::passUntil(const std::function<bool()>& condition, double maxMs) {
    const double frameMs = 1000 / engine().frameRate();
    for (double leftMs = maxMs; !condition();) {
        if (leftMs <= 0 || hasFindings())
            return false;
        if (app().inBackground() && leftMs > BACKGROUND_FRAME_MS) {
            step(BACKGROUND_FRAME_MS);
            leftMs -= BACKGROUND_FRAME_MS;
        } else {
            stepFrames(1);
            leftMs -= frameMs;
        }
        look();
    }
    return true;
}

void Cage::look() {
    for (const auto& [line, times] : std::exchange(_watch->errors, {})) {
        if (isExpected(line))
            diary.note("logged: ", withoutTrace(line));
        else
            diary.find(Diary::Kind::Error, line);
    }
    _servers->forgetCalls();
    openInTime();
    if (app().exiting()) {
        makeRoom();
        diary.note("the program exits, and is started again");
        const double nextStartMs = wallMs() + RELAUNCH_MS;
        end();
        return begin(nextStartMs, {});
    }
    if (_watch->look())
        diary.note("-- ", _watch->scene());
    if (const TesselBaseDialog* dialog = DialogManager::currentDialog(); dialog && dialog->isConstructed())
        dialogsSeen.insert(dialog->id().toString());
    ledger.audit();
}

void Cage::stutter(bool stutters) {
    engine().setFrameRate(stutters ? SLOW_FRAME_RATE : config().frameRate);
}

void Cage::sleep(double ms) {
    setWallClock(wallMs() + ms);
    ledger.doubtClock();
}

void Cage::turnClock(double ms) {
    household.machine().clockErrorMs += ms;
    household.machine().wasClockTurned = true;
    setWallClock(wallMs() + ms);
    ledger.doubtClock();
}

// The disk

void Cage::fillDisk(double bytes) {
    diary.note("the disk has room for ", bytes, " bytes");
    files().setFreeBytes(static_cast<std::int64_t>(bytes));
    _isDiskFull = true;
}

void Cage::makeRoom() {
    if (!std::exchange(_isDiskFull, false))
        return;
    diary.note("the disk has room again");
    files().setFreeBytes(MUCH_ROOM);
    Saves::writeAllSaves();
    GLOBAL_DISPATCHER().dispatch(BodyEvent(BodyEvent::SAVE_PROGRESS));
}

// The outside

void Cage::setReachable(bool reachable) {
    _isReachable = reachable;
    services().setFact("reachable", reachable);
    reachable ? _servers->mendAll() : _servers->failAll(kit::Fault::Down);
    for (const auto& [service, untilMs] : _closedUntilMs)
        service ? _servers->fail(*service, kit::Fault::Silence) : _servers->failAll(kit::Fault::ServerError);
}

void Cage::close(std::optional<kit::Service> service, double ms) {
    _closedUntilMs[service] = trueMs() + ms;
    setReachable(_isReachable);
}

void Cage::openInTime() {
    if (std::erase_if(_closedUntilMs, [this](const auto& closed) { return closed.second < trueMs(); }) > 0) {
        diary.note("what was closed is open again");
        setReachable(_isReachable);
    }
}

void Cage::giveCoins() {
    diary.note("the support gives coins");
    _servers->settings().gifts.push_back(SUPPORT_GIFT);
    ledger.noteGift(SUPPORT_GIFT);
}

void Cage::mendAll() {
    _closedUntilMs.clear();
    setReachable(true);
    _servers->setLatency(0);
    till.isMoody = false;
}

} // namespace game
