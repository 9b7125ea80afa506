#include "app/practice/PracticeStore.h"

#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "shop/StorePurchase.h"

#include <algorithm>
#include <random>

namespace game {
namespace {

constexpr double WHEEL_PRICE = 0.99;

// The shelves

struct Ware {
    std::string id;
    StorePrice price;
    std::string name; ///< in the player's language
};

Ware coinsOf(const std::string& id, const CoinPack& pack) {
    const int coins = pack.count + pack.bonus;
    const std::string word = LangManager::getPluralFormByKey(coins, "coins_plural");
    return {id, {pack.price}, LangManager::joined(std::to_string(coins), word)};
}

/// As the catalogs are now: the first purchase comes with a reply of the server.
std::optional<Ware> findWare(const std::string& id) {
    if (id == Connection::PREFIX_WHEEL)
        return Ware{id, {WHEEL_PRICE}, LangManager::get("wheel_spin")};
    if (const Booster* pack = ShopListItems::getBoosterById(ShopListItems::STARTER_PACK_2_ID);
        pack && id == Connection::PREFIX_STARTER_PACK)
        return Ware{id, {pack->priceReal()}, LangManager::get("booster_" + pack->name() + "_name")};
    if (const CoinPack* pack = SeedPacksList::firstPurchaseItem();
        pack && id == Connection::PREFIX_ORDER_FIRST_PACK + pack->item_id)
        return coinsOf(id, *pack);
    for (const CoinPack* pack : SeedPacksList::getList())
        if (id == Connection::PREFIX_ORDER_COINS_PACK + pack->id ||
            (pack->action && id == Connection::PREFIX_ORDER_COINS_PACK_ACTION + pack->id))
            return coinsOf(id, *pack);
    return std::nullopt;
}

// The books: the product and the payload of each order that is not consumed.

Value readBooks() {
    try {
        const Value books = parseJson(files().readText(PracticeStore::FILE).value_or("{}"));
        if (books.isObject())
            return books;
    } catch (const FormatError& error) {
        Log::w("[PracticeStore]", "Unreadable Purchases", error.what());
    }
    return Value::object();
}

bool writeBooks(const Value& books) {
    return files().write(PracticeStore::FILE, toBytes(writeJson(books)));
}

/// The server remembers orders for good, so one may not come again on a wiped storage, nor with the same clock and seed
/// of a simulated run. Hence the system's chance, and not the game's.
std::string newOrder() {
    std::random_device chance;
    return md5(concat(chance(), "-", chance(), "-", chance(), "-", chance()));
}

/// An older version wrote down the product alone.
std::string productOf(const Value& sold) {
    return sold["product"].orElse(sold).toText();
}

Purchase purchaseOf(const std::string& order, const Value& sold) {
    const std::string product = productOf(sold);
    const std::string receipt = writeJson(Value::object({{"order", order}, {"product", product}}));
    return {.id = product,
            .token = order,
            .receipt = receipt,
            .signature = md5("practice:" + receipt),
            .order = order,
            .test = true,
            .payload = sold["payload"].toText()};
}

/// It is in the books before the game hears of it.
void sell(const Value& sold, const Deferred<Purchase>& sale) {
    const std::string order = newOrder();
    if (writeBooks(readBooks().set(order, sold)))
        sale.resolve(purchaseOf(order, sold));
    else
        sale.reject(PracticeStore::CANNOT_WRITE);
}

MessageCard::Words questionAbout(const Ware& ware) {
    return {.title = LangManager::get("practice_store_title"),
            .headline = ware.name + "\n" + ware.price.label(),
            .text = LangManager::get("practice_store_text"),
            .yes = LangManager::get("practice_yes_btn"),
            .no = LangManager::get("practice_no_btn")};
}

template <class T>
Promise<T> resolved(T value) {
    const Deferred<T> answer;
    answer.resolve(std::move(value));
    return answer.promise();
}

} // namespace

Promise<std::vector<Product>> PracticeStore::details(const std::vector<std::string>& ids) {
    std::vector<Product> products;
    for (const std::string& id : ids)
        if (const std::optional<Ware> ware = findWare(id))
            products.push_back({id, ware->price.amountText(), ware->price.currency});
    return resolved(std::move(products));
}

Promise<Purchase> PracticeStore::purchase(const std::string& id, const std::string& payload) {
    const Deferred<Purchase> sale;
    const std::optional<Ware> ware = findWare(id);
    const Value books = readBooks();
    if (_question && !_question->released()) {
        sale.reject(BUSY);
    } else if (!ware) {
        sale.reject(UNKNOWN_PRODUCT);
    } else if (std::ranges::any_of(books.entries(), [&](const auto& order) { return productOf(order.value) == id; })) {
        sale.reject(ALREADY_OWNED);
    } else {
        const Value sold = Value::object({{"product", id}, {"payload", payload}});
        _question = MessageCard::show(questionAbout(*ware),
                                      [sold, sale](bool yes) { yes ? sell(sold, sale) : sale.reject(Reason::CANCEL); });
    }
    return sale.promise();
}

Promise<> PracticeStore::consume(const std::string& token) {
    const Deferred<> consumed;
    Value books = readBooks();
    if (books.remove(token) && !writeBooks(books))
        consumed.reject(CANNOT_WRITE);
    else
        consumed.resolve();
    return consumed.promise();
}

Promise<std::vector<Purchase>> PracticeStore::owned() {
    std::vector<Purchase> purchases;
    const Value books = readBooks();
    for (const auto& [order, sold] : books.entries())
        purchases.push_back(purchaseOf(order, sold));
    return resolved(std::move(purchases));
}

} // namespace game
