#include "shop/rewards/PopupGiftPayed.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "player/catalog/ShopListItems.h"
#include "shell/windows/StartWindowsManager.h"
#include "ui/controls/CheckBox.h"

#include <algorithm>

namespace game {
namespace {

constexpr int CHOICES = 3;

} // namespace

PopupGiftPayed::PopupGiftPayed() : KitDialog(Setup{}) {}

PopupGiftPayed::~PopupGiftPayed() = default;

void PopupGiftPayed::onConstructComplete() {
    _take = labelButton("BtnGrabPrize", LangManager::get("take_btn"),
                        [] { guarded([] { throw Error("not use PopupGiftPayed"); }); });
    setToken("tfTitle", "take_gift_title");
    setToken("txt", "take_gift_text");
    for (int choice = 1; choice <= CHOICES; ++choice)
        showGift(choice, StartWindowsManager::instance().onStart.giftPayed[std::to_string(choice)]);
    _take->setEnabled(std::ranges::any_of(_choices, &CheckBox::isSelected));

    for (const char* path : {"BtnCloseViolet", "BtnCloseVioletBG"})
        if (DisplayObject* part = findNode(path))
            part->setVisible(false);
    KitDialog::onConstructComplete();
}

void PopupGiftPayed::showGift(int choice, const Value& gift) {
    const Booster* booster = ShopListItems::getBoosterById(gift["booster_id"].toInt());
    setText(concat("tfBoosterCount_", choice), booster ? concat("x", gift["count"].toInt()) : "");
    if (!booster)
        return;
    if (const Ref<Texture> image = TesselAssets::instance().getTexture(booster->image()))
        putPicture(concat("ContainerBooster_", choice), make<Image>(image));
    else
        Log::w("[PopupGiftPayed]", "No Image For Booster", *booster);

    const auto box = make<CheckBox>(&node(concat("CheckBox_", choice)), assetManager()->getTexture("CheckBox_1"),
                                    assetManager()->getTexture("CheckBox_1_002"));
    box->setSelected(choice == 1);
    box->on(UIControlEvent::BUTTON_CLICKED, this, [this, box = box.get()] { onChoice(*box); });
    _choices.push_back(box);
}

void PopupGiftPayed::onChoice(const CheckBox& tapped) {
    for (CheckBox* box : _choices)
        if (box != &tapped)
            box->setSelected(false);
    _take->setEnabled(tapped.isSelected());
}

} // namespace game
