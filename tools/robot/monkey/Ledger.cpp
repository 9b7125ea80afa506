#include "robot/monkey/Ledger.h"

#include "assets/TesselAssets.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "engine/display/Stage.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"
#include "match3/board/FruitField.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/BoosterControls.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/model/UserLevels.h"
#include "player/saves/Accounts.h"
#include "player/saves/Lives.h"
#include "player/saves/Saves.h"
#include "robot/journey/Sight.h"
#include "server/Connection.h"
#include "server/ConnectionState.h"
#include "shell/MobileNetworkingManager.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "state/ServerClock.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/OfferDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

using Kind = Claim::Kind;
constexpr Diary::Kind FAULT = Diary::Kind::Ledger;

constexpr const char* SPIN = Connection::PREFIX_WHEEL;
constexpr double AT_ONCE_MS = 1000;
constexpr double PROMISE_MS = 30'000; ///< for what must be loaded first
constexpr int LESSON_GIFT = 3;
constexpr int LOGIN_BONUS = 10; ///< coins, as the buttons promise
constexpr int LATE_LIFE_SEC = 60;
constexpr int LAST_LEVELS[] = {240, 1120};

/// Any other dialog sells once in an opening.
constexpr DialogId SELL_AGAIN[] = {Dialogs::PopupShop, Dialogs::PopupBuyCoins, Dialogs::PopupWheel2,
                                   Dialogs::PopupBuildMobile, Dialogs::PopupCraftWindow};

bool hasAmulet() {
    return UserBoosters::hasBooster(ShopListItems::AMULET_OF_LIFE);
}

/// They count for the lives. A login forgets them until it is answered; the map tutorial shows its house and that one's
/// life long before it saves them.
bool areBuildingsKnown() {
    return !tutorialState().isMapTutorial && !(MobileNetworkingManager::isSwitching() && CurrentNetwork::isSoc());
}

Holdings holdings() {
    Holdings seen{.stock = {{COINS, player().coins()}},
                  .lives = player().life(),
                  .maxLives = player().max_life(),
                  .refillSec = Lives::refillPeriod()};
    if (!areBuildingsKnown())
        seen.lives.reset();
    for (const Booster* item : ShopListItems::getListItems()) {
        if (item->isTime())
            seen.timed.insert(item->id());
        UserBooster* owned = UserBoosters::getBooster(item->id());
        if (!owned || owned->id() != item->id() || owned->count() == 0)
            continue;
        seen.stock[item->id()] = item->isTime() ? owned->timeLeftSec() : owned->count();
    }
    return seen;
}

std::string nameOf(const Wares::Offer& offer) {
    return concat("item ", offer.item, " for ", offer.price, ", finger ", offer.finger);
}

Claim giftOf(int coins, Kind kind) {
    return {"the support's gift", kind, {{{{COINS, coins}}}}};
}

/// One that was paid for. Its prize is known once the wheel has stopped.
Claim spin() {
    return {SPIN, Kind::Owed, Wares::product(SPIN)};
}

std::set<std::string> keysOf(const Value& object) {
    std::set<std::string> keys;
    for (const auto& [key, value] : object.entries())
        keys.insert(key);
    return keys;
}

void allowDiscount(Claim& claim, int coins) {
    claim.deals.push_back(claim.deals.front());
    claim.deals.back().change[COINS] += coins;
}

bool isPast(int level) {
    if (level >= LocationList::MINE_RANK || std::ranges::count(LAST_LEVELS, level) > 0)
        return true;
    return (level >= LocationList::FIRST_MIREL_LEVEL ? player().mirel_level() : player().level()) > level;
}

} // namespace

Book* Ledger::bookOf(const std::string& person) {
    const auto found = books().find(person);
    return found == books().end() ? nullptr : &found->second;
}

std::function<bool()> Ledger::inMs(double ms) const {
    return [this, endMs = _playedMs + ms] { return _playedMs > endMs; };
}

// The runs

void Ledger::watchRun(Object& run) {
    for (const char* person : Household::PERSONS)
        _seen.accounts[person] = accountOf(person);
    stage().on(TouchEvent::TOUCH, &run, [this, &run](TouchEvent& event) {
        for (const Wares::Offer& offer : _seen.fingers.follow(event, run, _diary))
            if (book())
                noteOffer(offer);
    });
    EventManager::add(GameEvent::GAME_START_LEVEL, &run, [this] { noteStart(); });
}

void Ledger::noteEnd() {
    if (const FruitGame* game = FruitGame::instance(); game && game->isGameWin() && !_seen.isWon)
        noteWin(game->levelNumber(), _seen.isWinSecured);
    _isOnTrial &= MobileNetworkingManager::isSwitching() || CurrentNetwork::isNO();
    // Before that the catalogs may be missing, and no wheel has turned.
    const bool hasStarted = appState().langReady && !appState().isLoading;
    noteSync();
    for (auto& [person, book] : books()) {
        book.noteKill();
        // Its prize comes only once the wheel has shown it again.
        if (Claim* spin = book.claim(SPIN); spin && hasStarted)
            spin->deals = Wares::product(SPIN);
    }
    _seen = {};
}

void Ledger::leaveMachine() {
    if (std::exchange(_isOnTrial, false))
        books().erase(_player);
    _player.clear();
}

/// Of whoever is logged in: an older save on this machine makes way at the next login if the server has grown from it.
void Ledger::noteSync() {
    if (!std::exchange(_seen.isLoggedIn, false))
        return;
    const Value kept = accountOf(_player)["save"];
    const std::set<int> wins = Wares::winsIn(kept);
    book()->isInSync = Wares::stockIn(kept) == book()->held().stock && std::ranges::includes(wins, book()->wins);
}

// What the world has done

void Ledger::noteSale(const std::string& buyer, Claim sale) {
    if (buyer == Household::GUEST)
        _localSales[sale.order] = sale;
    if (Book* book = bookOf(buyer))
        book->add(std::move(sale));
    else
        _diary.find(FAULT, "the store sells to somebody who does not play: ", buyer);
}

/// After a start that has missed the login, the save of that gets the goods too, and says so. The next login may be
/// somebody else's.
void Ledger::shareSales() {
    const std::string account = Accounts::on(CurrentNetwork::FBMOBILE);
    Book* social = bookOf(account.substr(account.find('/') + 1));
    if (!social && CurrentNetwork::isNO())
        return; // a look would create its save
    const Value contained = Saves::load(CurrentNetwork::FBMOBILE, false)["user"]["purchases"];
    std::erase_if(_localSales, [&](const auto& sale) {
        if (contained.has(sale.first) && social && social->orders.insert(sale.first).second) {
            sale.second.what == SPIN ? social->add(sale.second) : social->receive(sale.second.deals.front());
            social->isInSync = false;
        }
        return contained.has(sale.first);
    });
}

void Ledger::noteFilm() {
    const DialogId dialog = DialogManager::currentDialogClass();
    if (dialog == Dialogs::PopupBuyLifes) {
        book()->moveLives(1);
    } else if (dialog == Dialogs::PopupWheel && book()->claim(SPIN)) {
        book()->claim(SPIN)->deals = Wares::product(SPIN);
    } else if (!screenState().isGame() || dialog == Dialogs::PopupBuyCoins) {
        const int coins = TesselAssets::instance().getConfig("video")["PopupBuyHardCurrency"]["coins_reward"].toInt();
        // One whose dialog has gone may have been for anything.
        const Kind kind = dialog == Dialogs::PopupBuyCoins ? Kind::Earned : Kind::Offered;
        book()->add({"a film", kind, {{{{COINS, coins}}}}, inMs(AT_ONCE_MS)});
    }
}

/// A gift is repeated until it has arrived. The claim to coins waits for that; room for a life lapses.
void Ledger::noteReward(const std::string& person, const Value& record) {
    Book* book = bookOf(person);
    if (!book)
        return;
    if (record["type"] == "life")
        book->allowLives(record["count"].toInt());
    else if (book->occasions.insert(concat("letter ", record["receipt"].toInt())).second)
        book->add({"the gift in a letter", Kind::Owed, {Wares::reward(record)}});
}

void Ledger::noteLogin(const std::string& person, bool bringsSave) {
    if (bringsSave)
        _bringsSave.emplace(person, _household.machine().name);
    for (const Household::Machine& machine : _household.machines())
        if (&machine != &_household.machine())
            _isBehind.emplace(person, machine.name);
}

void Ledger::noteBonus(const std::string& person, const Value& record, int number, Kind kind) {
    Book* book = bookOf(person);
    if (!book)
        return;
    const std::string name = concat("daily bonus ", number);
    Claim bonus{name, kind, {Wares::reward(record)}};
    if (book->occasions.insert(name).second)
        book->add(std::move(bonus));
    else if (Claim* claim = book->claim(name); claim && claim->kind != Kind::Owed)
        *claim = std::move(bonus); // after a day that was missed it is another prize
}

void Ledger::noteGift(int coins) {
    _gifts.push_back(coins);
    for (auto& [machine, books] : _books)
        if (const auto guest = books.find(Household::GUEST); guest != books.end())
            guest->second.add(giftOf(coins, Kind::Owed));
}

// What the player does

void Ledger::noteOffer(const Wares::Offer& offer) {
    TesselBaseDialog* dialog = DialogManager::currentDialog();
    if (dialog && dialog == _seen.soldIn.get())
        return;
    _seen.wanted = offer;
    Claim claim{nameOf(offer), Kind::Offered, {Wares::item(offer.item)}};
    claim.deals.front().change[COINS] -= offer.price;
    if (offer.charged < offer.price)
        allowDiscount(claim, offer.price - offer.charged);
    // Who is short of coins is led through the coin shop, and buys on the way back.
    if (player().canBuy(offer.price))
        claim.isOver = inMs(AT_ONCE_MS);
    else
        claim.isOver = [this, isLate = inMs(AT_ONCE_MS)] { return isLate() && _playedMs - _dialogAtMs > AT_ONCE_MS; };
    const bool sellsOnce = std::ranges::count(SELL_AGAIN, DialogManager::currentDialogClass()) == 0;
    claim.onSettled = [this, seller = Weak<Object>(sellsOnce ? dialog : nullptr),
                       isContinuation = dialog && dialog->request().record<PrefailData>()] {
        if (seller)
            _seen.soldIn = seller;
        if (isContinuation)
            _seen.continuedAtMs = _playedMs;
    };
    book()->add(std::move(claim));
}

void Ledger::noteStart() {
    _diary.note("a level is paid for");
    if (std::exchange(_seen.lifeTakenAtMs, _playedMs))
        _diary.find(FAULT, "one game has taken two lives");
    _seen.payers = {_household.player()};
    if (book() && !_seen.payers.contains(_player))
        turnToPlayer(holdings()); // a login has ended in this very frame
    if (!book() || hasAmulet())
        return;
    if (!player().hasLives())
        _diary.find(FAULT, "a game begins without a life");
    book()->moveLives(-1);
}

/// That of a lesson may be Mirel's own.
void Ledger::noteBoosterUse(int booster) {
    book()->add({concat("a use of item ", booster),
                 _seen.hasLesson ? Kind::Offered : Kind::Earned,
                 {{{{booster, -1}}}},
                 inMs(AT_ONCE_MS)});
}

// Looking

void Ledger::audit() {
    if (!app().inBackground())
        _playedMs += 1000 / engine().frameRate();
    if (DialogManager::isDialogs())
        _dialogAtMs = _playedMs;
    watchClock();
    if (!_isOpen || screenState().isNoScreen())
        return;

    const Holdings seen = holdings();
    if (_household.player() != _player)
        turnToPlayer(seen);
    watchLogin();
    _isOnTrial &= MobileNetworkingManager::isSwitching();
    watchLevel();
    _seen.finale.look(_diary);
    watchWheel();
    watchSales();
    watchBuildings();
    watchOffers();
    if (!_localSales.empty() && seen.stock != book()->held().stock)
        shareSales();
    book()->audit(seen);
    checkWins(*book());
    checkPromises();
    // A life that a level has held begins to come back when that ends, and the machine may have slept until then.
    const bool wasGame = std::exchange(_wasGame, screenState().isGame());
    if (std::exchange(_lives, seen.lives) != seen.lives || seen.lives == seen.maxLives || wasGame || _wasGame)
        _lifeAtSec = _household.machine().clockSec;
}

/// The first to log in on a machine takes the guest's save along, and gives it up when the login fails.
void Ledger::turnToPlayer(const Holdings& seen) {
    noteSync();
    const std::string player = _household.player();
    _diary.note("the player: ", player);
    if (std::exchange(_isOnTrial, false))
        books().erase(_player);
    // The process was killed as their first login here came to its end, and the disk had not heard of it.
    if (const Book* known = bookOf(player);
        known && player != Household::GUEST && !known->hasLoggedIn && !known->explains(seen))
        books().erase(player);
    shareSales();
    const Book* guest = bookOf(Household::GUEST);
    const bool isFirst = books().size() == 1 && guest;
    const bool isNew = books().try_emplace(player, isFirst ? guest->copyForOther(SPIN) : Book(_diary, seen)).second;
    _player = player;
    _lifeAtSec = _household.machine().clockSec;
    _isOnTrial = isNew && player != Household::GUEST;
    // A login that was dropped may have brought the server's save all the same.
    if (!isNew && _bringsSave.contains({player, _household.machine().name}) && !book()->explains(seen))
        meetOtherMachine();
    if (isNew && player == Household::GUEST)
        for (const int coins : _gifts)
            book()->add(giftOf(coins, Kind::Offered)); // it may have come already
    if (_isOnTrial && player == Household::PERSONS.front())
        book()->add({"the bonus of the first login",
                     _hasLoggedIn.contains(player) ? Kind::Offered : Kind::Owed,
                     {{{{COINS, LOGIN_BONUS}}}}});
}

void Ledger::watchLogin() {
    const bool isLoggedIn =
        CurrentNetwork::isSoc() && connectionState().AuthSocReady && !MobileNetworkingManager::isSwitching();
    if (!isLoggedIn || std::exchange(_seen.isLoggedIn, true))
        return;
    // The first on a machine has taken the guest's save along, unless the server had another.
    if (_isOnTrial && books().size() == 2 && !_seen.payers.empty() &&
        !_bringsSave.contains({_player, _household.machine().name}))
        _seen.payers.insert(_player);
    if (_isBehind.erase({_player, _household.machine().name}) > 0)
        meetOtherMachine();
    _bringsSave.erase({_player, _household.machine().name});
    _hasLoggedIn.insert(_player);
    book()->hasLoggedIn = true;
}

/// The person has played on another machine since. A save that has nothing of its own must make way for the server's;
/// otherwise either may stay. Both ways, what was bought and won anywhere is there.
void Ledger::meetOtherMachine() {
    const Value account = _seen.accounts[_player], kept = account["save"];
    const Value purchases = Saves::load("", false)["user"]["purchases"].orElse(Value::object());
    Book& book = *this->book();
    if (_bringsSave.contains({_player, _household.machine().name}) || _isOnTrial || book.isInSync) {
        _diary.note("the save comes from another machine");
        if (_isOnTrial)
            book.wins.clear(); // the guest's
        book.takeOver(Wares::stockIn(kept), Wares::waitsIn(kept), keysOf(kept["user"]["purchases"]));
        book.buildings = Wares::buildingsIn(kept);
        book.drop(SPIN, keysOf(purchases));
        for (int spins = Wares::spinsIn(kept); spins > 0; --spins)
            book.add(spin());
    }
    book.join();
    for (const Value& known : {account["purchases"], purchases})
        for (const auto& [order, goods] : known.entries())
            if (!book.expects(order) && book.orders.insert(order).second)
                book.add(goods["wheel"].truthy() ? spin()
                                                 : Claim{"a purchase elsewhere", Kind::Owed, {Wares::goods(goods)}});
    book.wins.merge(Wares::winsIn(kept));
}

void Ledger::doubtClock() {
    if (_household.machine().wasClockTurned)
        for (auto& [person, book] : books())
            book.allowLives(Book::ALL_LIVES);
}

void Ledger::watchClock() {
    const std::int64_t now = ServerClock::getUnixTime();
    std::int64_t& last = _household.machine().clockSec;
    if (const auto passed = static_cast<int>(now - std::exchange(last, now)); passed != 0)
        for (auto& [person, book] : books())
            book.passTime(passed);
}

void Ledger::watchLevel() {
    const FruitGame* game = FruitGame::instance();
    if (!game || !game->field() || !game->taskManager()) {
        if (std::exchange(_seen.areGoalsMet, false) && !_seen.isWon)
            _diary.find(FAULT, "a level whose goals are met is not won");
        if (!_seen.lifeTakenAtMs)
            _seen.payers.clear(); // the next level may be free
        return;
    }
    if (_seen.game.get() != game->taskManager()) {
        _diary.note("level ", game->levelNumber(), " begins");
        _seen.game = game->taskManager();
        _seen.hasLesson = _seen.isWon = _seen.areGoalsMet = false;
        _seen.lifeTakenAtMs.reset();
        game->field()->dispatcher()->on(GameScreenEvent::BOOSTER_USED, game->taskManager(),
                                        [this](Event& event) { noteBoosterUse(*event.dataAs<int>()); });
    }
    _seen.hasLesson |= tutorialState().onScreen;
    _seen.areGoalsMet = game->victoryCondition()->check();
    _seen.isWinSecured = game->isGameWin();
    if (!game->isGameLose())
        _seen.continuedAtMs.reset();
    if (game->isGameWin() && game->isOver() && !std::exchange(_seen.isWon, true))
        noteWin(game->levelNumber(), true);
}

/// The first one of a lesson gives three of its booster. It counts for each login that has paid, which gets its
/// life back, and for one that has replaced it since when that has come as far.
void Ledger::noteWin(int level, bool isCertain) {
    _diary.note("level ", level, " is won");
    Claim gift{.what = "the gift of a lesson"};
    for (const int booster : BoosterControls::BOOSTERS)
        gift.deals.push_back(Wares::item(booster, LESSON_GIFT));
    std::set<std::string> payers = std::exchange(_seen.payers, {});
    if (payers.empty())
        payers = {_player};
    for (auto& [person, book] : books()) {
        book.isInSync = false;
        const bool isCurrent = person == _player;
        gift.isOver = isCurrent ? inMs(PROMISE_MS) : nullptr; // the others are seen at their next login
        if (!book.wins.contains(level) && (isCurrent || _seen.hasLesson))
            book.add(gift);
        const bool hasPaid = payers.contains(person);
        if (!hasPaid && !(isCurrent && isPast(level)))
            continue;
        if (hasPaid && (!isCurrent || !hasAmulet()))
            book.moveLives(1);
        if (isCertain)
            book.wins.insert(level);
    }
}

/// Once a prize is shown, the oldest spin must give that and no other.
void Ledger::watchWheel() {
    TesselBaseDialog* wheel = DialogManager::find(Dialogs::PopupWheel);
    DisplayObject* label = wheel ? Sight::named(*wheel, "tfPrizeName") : nullptr;
    if (!label || std::exchange(_seen.prize, label).get() == label)
        return;
    _diary.note("the wheel shows a prize");
    // The prize before it may be granted in this very turn.
    book()->audit(holdings());
    if (!book()->claim(SPIN))
        shareSales(); // a guest's may have been verified since
    Claim* spin = book()->claim(SPIN);
    if (!spin)
        return _diary.find(FAULT, "the wheel shows a prize that nobody has paid for");
    spin->kind = Kind::Owed; // on whichever machine it was paid for
    spin->deals = {Wares::prizeAtPointer(*wheel)};
}

/// One may begin while the player is in the coin shop, and lowers the price that is paid on the way back.
void Ledger::watchSales() {
    if (!_seen.wanted)
        return;
    const int charged = Wares::chargedFor(_seen.wanted->item).value_or(_seen.wanted->price);
    if (Claim* claim = charged < _seen.wanted->charged ? book()->claim(nameOf(*_seen.wanted)) : nullptr) {
        _seen.wanted->charged = charged;
        allowDiscount(*claim, _seen.wanted->price - charged);
    }
}

/// One is paid for as it comes to stand; the tutorial's is free.
void Ledger::watchBuildings() {
    if (!areBuildingsKnown())
        return;
    for (const CraftItemData* item : ShopListItems::getCraftItems()) {
        if (item->type() != CraftItemData::TYPE_BUILDING)
            continue;
        if (UserCraftItems::getCountById(item->id()) == 0) {
            if (book()->buildings.contains(item->id()))
                _diary.find(FAULT, "the building ", item->name(), " is lost");
        } else if (book()->buildings.insert(item->id()).second) {
            const Deal deal = Wares::building(*item, book()->held().stock);
            book()->add({"the building " + item->name(), Kind::Offered, {deal}, inMs(AT_ONCE_MS)});
        }
    }
}

/// One that hides at once was owed to whoever played before a login.
void Ledger::watchOffers() {
    const TesselBaseDialog* dialog = DialogManager::find(Dialogs::PopupOfferRewards);
    const Value step = dialog ? dialog->request().record<OfferRewardData>()->step : Value();
    if (!dialog || dialog->disposing() || !book()->occasions.insert(step["id"].toText()).second)
        return;
    for (const Value& prize : step["prize"].items()) {
        if (prize["type"] == "lives")
            book()->allowLives(prize["count"].toInt());
        else
            book()->add({"the prize of an offer", Kind::Owed, {Wares::reward(prize)}});
    }
}

void Ledger::checkWins(const Book& book) {
    for (const int level : book.wins)
        if (!UserLevels::getLevelRecord(level) || (!screenState().isGame() && !isPast(level)))
            _diary.find(FAULT, "the win of level ", level, " is lost");
}

void Ledger::checkPromises() {
    if (_seen.lifeTakenAtMs && _playedMs - *_seen.lifeTakenAtMs > PROMISE_MS)
        _diary.find(FAULT, "a life was taken, and no game has begun");
    if (_seen.continuedAtMs && _playedMs - *_seen.continuedAtMs > AT_ONCE_MS)
        _diary.find(FAULT, "the game does not go on, though that was paid for");
}

std::vector<std::string> Ledger::debts() const {
    const Book* book = const_cast<Ledger*>(this)->book();
    return book ? book->debts() : std::vector<std::string>();
}

bool Ledger::owesSpin() const {
    return std::ranges::count(debts(), SPIN) > 0;
}

bool Ledger::isLifeOverdue() const {
    return _household.machine().clockSec - _lifeAtSec > Lives::refillPeriod() + LATE_LIFE_SEC;
}

} // namespace game
