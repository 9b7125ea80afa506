#include "offers/services/OfferRecords.h"

#include "core/util/Texts.h"
#include "engine/formats/Numbers.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"

#include <algorithm>
#include <optional>

namespace game {
namespace {

constexpr int BEFORE_MIREL_WORLD = 1000;

std::optional<PrizeVO> prizeOf(const Value& prize) {
    const std::string type = prize["type"].toText();
    const std::vector<std::string_view> words = split(type, '_');
    const int count = prize["count"].toInt();
    if (count < 1)
        return std::nullopt;
    if (words[0] == "coins")
        return PrizeVO{.kind = PrizeVO::Kind::Coins, .count = count};
    if (words[0] == "lives")
        return PrizeVO{.kind = PrizeVO::Kind::Lives, .count = count};
    const int booster = words[0] == "booster" && words.size() > 1 ? Value(words[1]).toInt() : 0;
    if (ShopListItems::getBoosterById(booster))
        return PrizeVO{PrizeVO::Kind::Booster, booster, count};
    return std::nullopt;
}

StepsVO::State stateOf(const Value& name) {
    return name == "paid" ? StepsVO::State::Paid : name == "done" ? StepsVO::State::Done : StepsVO::State::Open;
}

} // namespace

Audience Audience::ofPlayer() {
    const User& user = player();
    return {.country = user.country,
            .age = user.socData() ? user.socData()->getAge() : 0,
            .level = user.mirel_level() - BEFORE_MIREL_WORLD,
            .paid = user.is_crosspromo_paid(),
            .daysIn = toInt32(user.dayAfterRegister())};
}

Value Audience::toQuery() const {
    return Value::object(
        {{"country", country}, {"age", age}, {"sex", sex}, {"level", level}, {"paid", paid}, {"days_in", daysIn}});
}

ShowRules::ShowRules(const Value& sent)
    : limit(sent["show_limit"].orElse(NO_LIMIT).toInt()), triggers(sent["triggers"]) {}

StepsVO::StepsVO(const Value& step)
    : sent(step.copy()), id(step["id"].toText()), isInstall(step["quest"] == "install"), count(step["count"].toInt()),
      state(stateOf(step["state"])) {
    Value sound = Value::list();
    for (const Value& entry : step["prize"].items()) {
        if (const std::optional<PrizeVO> known = prizeOf(entry)) {
            prize.push_back(*known);
            sound.push(entry);
        }
    }
    sent.set("prize", sound);
}

OfferVO::OfferVO(const Value& offer)
    : id(offer["id"].toText()), title(offer["title"].toText()), link(offer["link"].toText()),
      accepted(offer["accepted"].truthy()), rules(offer) {
    // A step without an id could not be told from one that was paid.
    for (const Value& entry : offer["steps"].items())
        if (StepsVO step(entry); !step.id.empty() && !step.prize.empty())
            steps.push_back(std::move(step));
}

std::vector<StepsVO> OfferVO::openSteps() const {
    std::vector<StepsVO> open = steps;
    std::erase_if(open, [](const StepsVO& step) { return step.state != StepsVO::State::Open; });
    return open;
}

} // namespace game
