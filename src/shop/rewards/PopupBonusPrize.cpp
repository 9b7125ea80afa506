#include "shop/rewards/PopupBonusPrize.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/display/Image.h"
#include "player/catalog/ShopListItems.h"
#include "shell/windows/StartWindowsManager.h"

namespace game {
namespace {

void take() {
    guarded([] { throw Error("not use PopupBonusPrize"); });
}

} // namespace

void PopupBonusPrize::onData() {
    Log::i("[PopupBonusPrize]", "Set Data", data().prizes);
}

void PopupBonusPrize::onConstructComplete() {
    button("BtnCloseViolet", take);
    labelButton("ButtonGrabBig", LangManager::get("take_btn"), take);
    hideNodes({"tfDiscription"});
    setToken("tfTitle", "title_prize");
    setText("tfPrizeTitle", "");
    setText("tfPrizeCount", "");
    for (const Value& prize : data().prizes.items())
        if (prize["type"].truthy())
            showPrize(prize);
    DialogOf::onConstructComplete();
}

void PopupBonusPrize::showPrize(const Value& prize) {
    const std::string type = prize["type"].toText();
    const Booster* booster = ShopListItems::getBoosterById(prize["id"].toInt());
    if (type == "booster" && booster) {
        putPicture("ContainerImage", make<Image>(booster->iconTexture()));
        setToken("tfPrizeTitle", "booster_" + booster->name() + "_name");
    } else if (type == "coins") {
        putPicture("ContainerImage", picture("coins_sale"));
        setToken("tfPrizeTitle", "gold_bullion");
    }
    setText("tfPrizeCount", concat("x", prize["count"].toInt()));
}

void PopupBonusPrize::onClose() {
    playClick();
    DialogOf::onClose();
}

void PopupBonusPrize::onDispose() {
    StartWindowsManager::instance().onStart.bonusPrize = Value();
}

} // namespace game
