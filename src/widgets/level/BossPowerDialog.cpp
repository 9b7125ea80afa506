#include "widgets/level/BossPowerDialog.h"

#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "widgets/dialog/PriceButton.h"
#include "widgets/level/LevelFacts.h"

#include <algorithm>

namespace game {

namespace {

struct Power {
    const char* button;
    int item;
    int damage;
    const char* token;
};

constexpr Power POWERS[] = {
    {"BtnStartGreenBoss", ShopListItems::BOSS_MAX_DAMAGE, 3, "power_3_text"},
    {"BtnStartOrangeBoss", ShopListItems::BOSS_MIDDLE_DAMAGE, 2, "power_2_text"},
    {"BtnStartVioletBoss", ShopListItems::BOSS_MIN_DAMAGE, 1, "power_1_text"},
};
constexpr const Power& WEAKEST = POWERS[2];
constexpr const char* PLAIN_BUTTON = "BtnStartEmptyBoss";

/// As a VIP, or because it was paid for a game that then did not begin.
bool hasAlready(int power) {
    const Power* wanted = std::ranges::find(POWERS, power, &Power::item);
    return wanted == std::end(POWERS) || UserBoosters::getCurrentBoostToBossDamage() >= wanted->damage;
}

/// Only the start dialog's cards leave the strength to the catalog, and have their name made taller.
void showStrength(Sprite& card, const Booster* item) {
    constexpr double NAME_GROWTH = 1.5;
    auto* strength = dynamic_cast<TextField*>(card.find("tfNumb"));
    if (!strength)
        return;
    if (item)
        strength->setText(concat("+", item->value()));
    if (DisplayObject* name = card.find("tfMoves"))
        name->setHeight(name->height() * NAME_GROWTH);
}

} // namespace

void BossPowerDialog::offerPowers(std::string_view path, Click plainClick) {
    const auto inBlock = [path](const char* name) { return concat(path, ".", name); };

    _isWeakestFree = UserBoosters::getVIP() != nullptr;
    if (_isWeakestFree) {
        DisplayObject& block = node(path);
        const DisplayObject& last = node(inBlock(WEAKEST.button));
        block.setX(block.x() + (block.width() - (last.x() + last.width())) / 2);
        DisplayObject& plain = node(inBlock(PLAIN_BUTTON));
        plain.setVisible(false);
        plain.setX(last.x()); // it still counts when the dialog is fitted
    } else {
        lockable(labelButton(
                     inBlock(PLAIN_BUTTON), "", [this] { choose(0); }, plainClick))
            ->setText("tfWithout", LangManager::get("no_power_text"));
    }

    for (const Power& power : POWERS) {
        const std::string card = inBlock(power.button);
        const Booster* item = ShopListItems::getBoosterById(power.item);
        const auto onTap = [this, id = power.item] { choose(id); };
        showStrength(sprite(card), item);
        setToken(card + ".tfMoves", power.token);
        if (_isWeakestFree && &power == &WEAKEST)
            lockable(labelButton(card, "", onTap))->setText("0");
        else
            lockable(priceButton(card, item, onTap));
    }
}

void BossPowerDialog::resumeChoice() {
    resumePurchase(autoBuy(), [this](int power) { startWithBooster(power); });
}

void BossPowerDialog::choose(int power) {
    onChoice(power);
    startWithBooster(power);
}

void BossPowerDialog::startWithBooster(int power) {
    if (!LevelFacts::isReached(levelId())) // no power is paid for it
        return onCloseCallback();
    enableBtnDialog(false);
    if (!hasLife())
        return detourForLives();
    if (power == WEAKEST.item && _isWeakestFree)
        UserBoosters::addToVirtualBooster(power); // also when the subscription has ended since
    const Booster* item = ShopListItems::getBoosterById(power);
    if (!item || hasAlready(power))
        return startLevel();
    buyForCoins(*item, autoBuy(), statName(), [this] { startLevel(); });
}

} // namespace game
