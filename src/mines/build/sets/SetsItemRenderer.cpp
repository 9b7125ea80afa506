#include "mines/build/sets/SetsItemRenderer.h"

#include "assets/TesselAssets.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "mines/home/PictureHolder.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <algorithm>

namespace game {
namespace {

constexpr double NAME_DROP = 50;

} // namespace

SetsItem::State SetsItem::stateOf(const SetData& set, const std::vector<SetData>& all) {
    if (set.isActive)
        return STATE_ACTIVE;
    if (set.isBuilded())
        return STATE_BUILDED;
    const auto before = std::ranges::find(all, std::to_string(set.dependsOn), &SetData::id);
    return before == all.end() || before->isBuilded() ? STATE_BUILD : STATE_INACTIVE;
}

SetsItemRenderer::SetsItemRenderer()
    : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME, TesselBaseDialog::oriented("ItemCraft"),
                   &TesselAssets::instance().getAssets()) {}

void SetsItemRenderer::onConstructComplete() {
    for (const char* name : {"CounterShopItem", "PanelResources"})
        if (DisplayObject* unused = findNode(TesselBaseDialog::oriented(name)))
            unused->setVisible(false);
    node("tfName").setY(node("tfName").y() + NAME_DROP);
    _button = UIControlsFactory::createLabelStatesButton(&sprite(TesselBaseDialog::oriented("Btn1Green3")),
                                                         [this] { onClick(); });
    _button->setText("txt", LangManager::get("activate_btn"));
}

void SetsItemRenderer::showItem() {
    const SetData& set = data().set;
    setText("tfName", set.title());
    setText("tfDescription", set.description());
    showState();
    const PictureHolder holder(sprite("ContainerImage"));
    holder.clear();
    if (set.iconTexture)
        holder.show(set.iconTexture, {.margin = 10, .drop = 3});
}

void SetsItemRenderer::showState() {
    const SetsItem::State state = data().state;
    _button->setEnabled(state != SetsItem::STATE_INACTIVE);
    if (state == SetsItem::STATE_NONE)
        return;
    _button->showTopElement("IconCraft", state == SetsItem::STATE_INACTIVE || state == SetsItem::STATE_BUILD);
    _button->showTopElement("txt", state == SetsItem::STATE_BUILDED);
    _button->showTopElement("IconCheckCraft", state == SetsItem::STATE_ACTIVE);
    if (state == SetsItem::STATE_ACTIVE)
        _button->setTouch(false);
}

void SetsItemRenderer::onClick() {
    SoundManager::playSound(MSound::CLICK);
    _button->setEnabled(false);
    if (data().state == SetsItem::STATE_BUILD)
        dispatch(Event(ON_BUILD, true, false, data().set));
}

} // namespace game
