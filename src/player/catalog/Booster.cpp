#include "player/catalog/Booster.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "core/time/AppTimer.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/SeedPacksList.h"
#include "state/CurrentNetwork.h"

#include <cstdio>
#include <ctime>
#include <limits>

namespace game {
namespace {

constexpr int MINUTE = 60;
constexpr int HOUR = 3600;
constexpr int DAY = 86400;
constexpr int BEFORE_THE_SCREENS = 1000; ///< a listener's priority
constexpr double NO_PRICE = std::numeric_limits<double>::quiet_NaN();

double appSeconds() {
    return appTimer() / 1000.0;
}

int inUnits(int seconds, double unit) {
    return toInt32(roundHalfUp(seconds / unit));
}

int displayUnit(int seconds) {
    return seconds <= HOUR ? MINUTE : seconds <= DAY ? HOUR : DAY;
}

/// From now until a local time like "2014-12-31 24:00:00"; 0 for a text that is none.
double secondsUntil(const std::string& date) {
    std::tm time{};
    const int fields = std::sscanf(date.c_str(), "%4d%*1[-/]%2d%*1[-/]%2d %2d:%2d:%2d", &time.tm_year, &time.tm_mon,
                                   &time.tm_mday, &time.tm_hour, &time.tm_min, &time.tm_sec);
    if (fields < 3) {
        Log::e("Booster::Data Parse Error:", date);
        return 0;
    }
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    return static_cast<double>(timegm(&time) + zoneOffsetMin() * MINUTE) - wallMs() / 1000;
}

int defaultPriority(int id) {
    return id == Booster::VIP || id == Booster::VIP_3_DAYS ? std::numeric_limits<int>::max() : 0;
}

} // namespace

Booster::Booster(const Value& entry)
    : _id(entry["id"].toInt()), _name(entry["name"].toText()), _title(entry["title"].toText()),
      _type(entry["type"].toText()), _image(entry["photo"].toText()), _atlasName(entry["texture_atlas"].toText()),
      _value(entry["value"].toInt()), _need(entry["need"].toInt() + LocationList::LEVELS_OFFSET),
      _priority(entry["priority"].orElse(defaultPriority(_id)).toInt()),
      _showInShop(entry["show"].orElse(true).truthy()), _count(entry["count"].toInt()), _pack(entry["boosters_pack"]),
      _replaceOnId(entry["replace_on_id"].toInt()), _expires(entry["expires"].toInt()),
      _isAddTime(entry["is_add_time"].truthy()), _price(entry["price"].orElse(NO_PRICE).toNumber()),
      _oldPrice(entry["old_price"].orElse(NO_PRICE).toNumber()), _priceReal(entry["price_real"].orElse(-1).toNumber()),
      _isFirstBuy(entry["is_first_buy"].truthy()), _isForReal(entry["is_can_buy_for_real"].truthy()) {
    wasFirstBuy = !_isFirstBuy;
    // What the terms leave open is as at any other purchase, not free or endless.
    if (const Value terms = entry["first_buy"]; terms.isObject())
        _firstBuy =
            FirstBuy{terms["price"].orElse(_price).toNumber(), terms["price_real"].orElse(_priceReal).toNumber(),
                     terms["expires"].orElse(_expires).toInt()};
    if (entry.has("duration"))
        _endFirstBuy = wallMs() + entry["duration"].toInt() * 1000.0;
    readSale(entry);
}

void Booster::readSale(const Value& entry) {
    const std::string endDate = entry["action_end_date"].toText();
    const int untilEndDate = endDate.empty() ? 0 : Value(secondsUntil(endDate)).toInt();
    if (untilEndDate > 0 && !entry["action_price"].isNone()) {
        _actionPrice = entry["action_price"].toInt();
        _sale = toInt32(100 - 100 * *_actionPrice / price());
    }
    _saleStart = appSeconds() + entry["action_start_left"].toInt();
    _saleEnd = appSeconds() + (untilEndDate > 0 ? untilEndDate : entry["action_left_time"].toInt());
    _saleName = concat("catalog ", _id, " ", endDate);
    _actionLimitBuy = entry["action_limit_buy"].toInt();
    _buyCount = entry["buy_count"].toInt();
}

std::string Booster::toString() const {
    return concat("[booster id=", _id, " name = ", _name, " type = ", _type, " need = ", _need, "]");
}

bool Booster::unlocked() const {
    return player().mirel_level() >= _need;
}

Ref<Texture> Booster::iconTexture() const {
    if (!_icon)
        _icon = TesselAssets::instance().getTexture(_image);
    return _icon ? _icon : makeTexture(10, 10, 0xFFFF0000);
}

int Booster::expiresSec() const {
    return useFirst() && _firstBuy ? _firstBuy->expires : _expires;
}

int Booster::expires() const {
    return inUnits(expiresSec(), displayUnit(expiresSec()));
}

std::string Booster::expires_dimensions() const {
    switch (displayUnit(expiresSec())) {
    case MINUTE: return LangManager::dimensionsMinutes(expires());
    case HOUR: return LangManager::dimensionsHour(expires());
    default: return LangManager::dimensionsDays(expires());
    }
}

int Booster::expires_by_days() const {
    return inUnits(expiresSec(), DAY);
}

int Booster::chargedPrice() const {
    return useFirst() && _firstBuy ? toInt32(_firstBuy->price) : getPrice();
}

int Booster::getPrice() const {
    if (isSale() && _actionPrice)
        return *_actionPrice;
    if (_type == TYPE_BOOSTER && CurrentNetwork::isFb() && SeedPacksList::isFbSale())
        return toInt32(price() * (100 - SeedPacksList::fbSaleData()["sale"].toNumber()) / 100);
    return toInt32(price());
}

double Booster::price() const {
    return _isFirstBuy && !wasFirstBuy && _firstBuy ? _firstBuy->price : _price;
}

double Booster::priceReal() const {
    return _isForReal && !wasFirstBuy && _firstBuy ? _firstBuy->price_real : _priceReal;
}

bool Booster::useFirst() const {
    return wallMs() < _endFirstBuy;
}

bool Booster::isSale() const {
    const double now = appSeconds();
    return _saleStart <= now && now < _saleEnd && (_actionLimitBuy == 0 || buyCount() < _actionLimitBuy);
}

int Booster::buyCount() const {
    return ActionsBoosters::buyCount(_saleName, _buyCount);
}

void Booster::setBuyCount(int count) {
    ActionsBoosters::setBuyCount(_saleName, count);
}

void Booster::setAction() {
    const std::optional<BoosterAction> action = ActionsBoosters::getAction(_id);
    if (!action) {
        ActionsBoosters::dispatcher().off(ActionsBoosters::CHANGE, this, &Booster::setAction);
        _sale = 0;
        _saleEnd = 0;
        _actionPrice.reset();
        return;
    }
    _saleName = action->name;
    _actionLimitBuy = action->available_count;
    _buyCount = 0;
    _sale = action->sale;
    _saleEnd = appSeconds() + action->timeleft;
    _actionPrice = toInt32(roundHalfUp(std::max(0.0, price() - price() * _sale / 100)));
    ActionsBoosters::dispatcher().on(ActionsBoosters::CHANGE, this, &Booster::setAction, BEFORE_THE_SCREENS);
    Log::i("Booster::onActionBoostersHandler - id:", _id, "action:", action->name, action->sale, action->timeleft);
}

} // namespace game
