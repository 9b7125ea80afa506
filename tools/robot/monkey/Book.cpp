#include "robot/monkey/Book.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

namespace game {
namespace {

constexpr int CLOCK_SLACK_SEC = 2;              ///< whole seconds are cut in several places
constexpr std::size_t MOST_CLAIMS_AT_ONCE = 12; ///< all that the store sells, held up and credited together

Stock without(Stock stock, const Stock& other) {
    for (const auto& [item, amount] : other)
        stock[item] -= amount;
    return stock;
}

int amountOf(int item, const Stock& stock) {
    return stock.contains(item) ? stock.at(item) : 0;
}

std::string textOf(const Stock& change) {
    std::string text;
    for (const auto& [item, amount] : change)
        if (amount != 0)
            text += concat(amount > 0 ? " +" : " ", amount, item == COINS ? " coins" : concat(" of item ", item));
    return text;
}

} // namespace

Book Book::copyForOther(std::string_view kept) const {
    Book copy = *this;
    std::erase_if(copy._claims, [&](const Claim& claim) { return claim.what == kept; });
    for (Claim& claim : copy._claims) {
        claim.kind = Claim::Kind::Offered;
        claim.onSettled = nullptr;
    }
    return copy;
}

void Book::takeOver(Stock stock, const Stock& waits, std::set<std::string> purchases) {
    for (const int item : _held.timed) {
        _mayRunOut[item] = std::max(0, amountOf(item, waits));
        _ranOut[item] = std::max(0, -amountOf(item, waits));
        _setBackSec = std::max(_setBackSec, _ranOut[item]);
    }
    _held.stock = std::move(stock);
    std::erase_if(_claims, [&](const Claim& claim) { return purchases.contains(claim.order); });
    orders = std::move(purchases);
}

void Book::join() {
    _held.lives.reset();
    allowLives(1); // the next one has been on its way there
    for (Claim& claim : _claims)
        if (claim.order.empty())
            claim.kind = Claim::Kind::Offered;
}

// What happened

void Book::add(Claim claim) {
    _diary->note("claim: ", claim.what);
    if (claim.kind == Claim::Kind::Offered && claim.isOver)
        std::erase_if(_claims, [&](const Claim& earlier) { return earlier.what == claim.what; });
    _claims.push_back(std::move(claim));
}

Claim* Book::claim(std::string_view what) {
    const auto found = std::ranges::find(_claims, what, &Claim::what);
    return found == _claims.end() ? nullptr : &*found;
}

bool Book::expects(const std::string& order) const {
    return std::ranges::count(_claims, order, &Claim::order) > 0;
}

void Book::drop(std::string_view what, const std::set<std::string>& orders) {
    std::erase_if(_claims, [&](const Claim& claim) {
        return claim.what == what && (claim.order.empty() || orders.contains(claim.order));
    });
}

void Book::receive(const Deal& goods) {
    for (const auto& [item, amount] : goods.change)
        _held.stock[item] += amount;
}

void Book::passTime(int seconds) {
    if (seconds < 0) {
        _setBackSec -= seconds;
        return allowLives(ALL_LIVES);
    }
    _waitedSec += seconds;
    // What was bought just before a kill may be running unseen.
    const auto mayRun = [this](int item) {
        const auto brings = [item](const Claim& claim) { return claim.deals.front().change.contains(item); };
        return _held.stock.contains(item) || std::ranges::any_of(_claims, brings);
    };
    for (const int item : _held.timed)
        if (mayRun(item))
            _mayRunOut[item] += seconds;
}

void Book::noteKill() {
    for (Claim& claim : _claims) {
        if (claim.kind != Claim::Kind::Owed)
            claim.onSettled = nullptr;
        if (claim.kind == Claim::Kind::Earned)
            claim.kind = Claim::Kind::Offered;
    }
    for (const int count : _lifeMoves)
        allowLives(std::abs(count));
    std::erase_if(_lifeMoves, [](int count) { return count > 0; });
}

// Comparing

void Book::audit(const Holdings& seen) {
    auditStock(seen);
    dropLapsed();
    if (!seen.lives) {
        _held.stock = seen.stock;
        return;
    }
    auditLives(seen);
    _held = seen;
}

std::vector<std::string> Book::debts() const {
    std::vector<std::string> names;
    for (const Claim& claim : _claims)
        if (claim.kind == Claim::Kind::Owed)
            names.push_back(claim.what);
    return names;
}

void Book::auditStock(const Holdings& seen) {
    if (seen.stock == _held.stock)
        return;
    for (const auto& [item, amount] : seen.stock)
        if (amount < 0)
            _diary->find(Diary::Kind::Ledger, "the player owns", textOf({{item, amount}}));

    // A claim that may come true in many ways explains only what no other does. Of two at one price, the lives tell.
    const bool isFilled = seen.lives != _held.lives && seen.lives == seen.maxLives;
    std::ranges::stable_sort(_claims, {}, [isFilled](const Claim& claim) {
        return std::tuple(claim.deals.size(), claim.kind, claim.deals.front().fillsLives != isFilled);
    });
    Stock rest = without(seen.stock, _held.stock);
    if (const std::optional<Choice> choice = explanationOf(seen))
        return settle(*choice, rest, seen);

    std::string open;
    for (const Claim& claim : _claims)
        open += " [" + claim.what + "]";
    _diary->find(Diary::Kind::Ledger, "nothing explains", textOf(rest), "; open:", open);
}

bool Book::explains(const Holdings& seen) const {
    return explanationOf(seen).has_value();
}

/// What must come explains a change before anything that need not; and few claims before many.
std::optional<Book::Choice> Book::explanationOf(const Holdings& seen) const {
    const Stock rest = without(seen.stock, _held.stock);
    Choice choice;
    for (const bool isCertain : {true, false})
        for (std::size_t most = 0; most <= MOST_CLAIMS_AT_ONCE; ++most)
            if (explain(rest, seen, 0, most, isCertain, choice))
                return choice;
    return std::nullopt;
}

/// With `isCertain` only by claims that must come true, and in one way.
bool Book::explain(const Stock& rest, const Holdings& seen, std::size_t from, std::size_t most, bool isCertain,
                   Choice& choice) const {
    if (most == 0)
        return isNothing(rest, seen);
    for (std::size_t index = from; index < _claims.size(); ++index) {
        const Claim& claim = _claims[index];
        if (isCertain && (claim.kind == Claim::Kind::Offered || claim.deals.size() > 1))
            continue;
        for (const Deal& deal : claim.deals) {
            choice.emplace_back(index, &deal);
            if (explain(without(rest, deal.change), seen, index + 1, most - 1, isCertain, choice))
                return true;
            choice.pop_back();
        }
    }
    return false;
}

/// But for the time that has passed.
bool Book::isNothing(const Stock& rest, const Holdings& seen) const {
    return std::ranges::all_of(rest, [&](const auto& entry) {
        const auto& [item, amount] = entry;
        if (!seen.timed.contains(item))
            return amount == 0;
        const int regained = std::min(amountOf(item, _ranOut), _setBackSec);
        return amount <= regained + CLOCK_SLACK_SEC && amount >= -amountOf(item, _mayRunOut) - CLOCK_SLACK_SEC;
    });
}

void Book::settle(const Choice& choice, Stock& rest, const Holdings& seen) {
    isInSync &= choice.empty();
    for (auto entry = choice.rbegin(); entry != choice.rend(); ++entry) {
        const Deal deal = *entry->second;
        const Claim claim = _claims[entry->first];
        _claims.erase(_claims.begin() + static_cast<std::ptrdiff_t>(entry->first));
        _diary->note("booked: ", claim.what, ":", textOf(deal.change));
        rest = without(rest, deal.change);
        if (deal.fillsLives)
            _held.lives = seen.maxLives;
        if (!claim.order.empty())
            orders.insert(claim.order);
        if (claim.onSettled)
            claim.onSettled();
    }
    for (auto& [item, seconds] : _mayRunOut) {
        seconds = seen.stock.contains(item) ? std::max(0, seconds + rest[item]) : 0;
        _ranOut[item] = std::max(0, _ranOut[item] - rest[item]);
    }
}

void Book::dropLapsed() {
    std::erase_if(_claims, [&](const Claim& claim) {
        if (!claim.isOver || !claim.isOver())
            return false;
        if (claim.kind != Claim::Kind::Offered)
            _diary->find(Diary::Kind::Ledger, "it never came to: ", claim.what);
        return true;
    });
}

void Book::auditLives(const Holdings& seen) {
    // A building that raises the maximum fills up to it.
    if (seen.maxLives > _held.maxLives)
        allowLives(ALL_LIVES);
    const int lives = *seen.lives;
    int due = _held.lives.value_or(lives);
    for (const int count : std::exchange(_lifeMoves, {}))
        due = std::clamp(due + count, 0, seen.maxLives);

    int gained = lives - due;
    for (; gained > 0 && _spareLives > 0; --gained)
        --_spareLives;
    for (; gained > 0 && _waitedSec + CLOCK_SLACK_SEC >= seen.refillSec; --gained)
        _waitedSec = std::max(0, _waitedSec - seen.refillSec + CLOCK_SLACK_SEC);
    if (gained != 0 || lives > seen.maxLives)
        _diary->find(Diary::Kind::Ledger, "the player has ", lives, " lives in place of ", due);
    if (lives != _held.lives)
        _diary->note("lives: ", lives);
    if (lives == seen.maxLives)
        _spareLives = _waitedSec = 0;
}

} // namespace game
