// Coins, lives, boosters and their sales.
#include "app/practice/PracticeSocial.h"
#include "app/practice/PracticeStore.h"
#include "app/practice/PracticeVideo.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "player/model/UserBoosters.h"
#include "showroom/Company.h"
#include "showroom/Market.h"
#include "showroom/Sample.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

void newPlayer() {
    Showroom::priceCoinPacks();
    Showroom::offerVideo();
}

void payerInASale() {
    Showroom::priceCoinPacks();
    Showroom::changeUser({{"is_paid", 1}});
    Showroom::startSales("[]", R"([{"id": 1400, "bonus": 280, "sale": 20, "timeleft": 600},
                                   {"id": 650, "booster": 101, "timeleft": 600},
                                   {"id": 240, "bonus": 72, "booster": 101, "sale": 30, "timeleft": 600}])");
}

void noLives() {
    Showroom::changeUser({{"life", 0}});
    Showroom::offerVideo();
}

void boosterSale() {
    UserBoosters::addToBooster(2, 5);
    Showroom::startSales(R"([{"id": 2, "name": "spring", "sale": 30, "available_count": 2, "timeleft": 600}])");
}

void subscriber() {
    UserBoosters::addToBooster(110, 1, 100'000);
}

/// A card that `open` puts above the coin shop.
Sample card(const char* name, const char* state, std::function<void()> open) {
    return {.state = state,
            .before = newPlayer,
            .screen = name,
            .open =
                [name, open] {
                    Showroom::show(Dialogs::PopupBuyCoins({}));
                    open();
                    step(2500);
                    return stage().overlay()->children().back()->asSprite()->find(name);
                },
            .close =
                [] {
                    input().key(Key::Back);
                    Showroom::settle();
                    DialogManager::hideCurrentDialogs();
                    Showroom::settle();
                }};
}

} // namespace

Samples shopSamples() {
    return {
        {Dialogs::PopupBuyCoins({}), "", newPlayer},
        {Dialogs::PopupBuyCoins({}), "payer in a sale", payerInASale},
        card("MessageCard", "practice store", [] { PracticeStore().purchase("coins_pack_2", ""); }),
        card("MessageCard", "practice network", [] { PracticeSocial().login({}); }),
        card("MessageCard", "video watched",
             [] { Showroom::tap(DialogManager::currentDialog()->node("btnFreeVideoCoins")); }),
        card("PracticeFilm", "", [] { make<PracticeVideo>()->show(""); }),
        {Dialogs::PopupCoinsReceived({.coins = 150})},
        {Dialogs::PopupBuyLifes, "no lives", noLives},
        {Dialogs::PopupBuyLifes, "all lives and friends", [] { Showroom::joinFriends(1018); }},
        {Dialogs::PopupShop, "", boosterSale},
        {Dialogs::PopupShop({.tab = 1}), "subscriber", subscriber},
        {Dialogs::PopupShop({.page = 1}), "second page"},
        {Dialogs::PopupShop({.tab = 2}), "locked",
         [] {
             Showroom::changeUser({{"mirel_level", 1006}});
         }},
        {Dialogs::PopupBuyBooster({.item = 1})},
        {Dialogs::PopupBuyBooster({.item = 110}), "subscription"},
        {Dialogs::PopupBuyBooster({.item = 101}), "amulet"},
        {Dialogs::PopupSaleShop({.booster = 2}), "", boosterSale},
    };
}

} // namespace game
