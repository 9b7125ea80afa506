/*
 * Fills the entry for a whole set: its title, or a check mark once it is active, one enlarged
 * description, and the activation button. All of it is settled once, from the flags and the set
 * that the constructor receives.
 */
#include "mines/build/sets/BuildAllItem.h"

#include "assets/TesselAssets.h"
#include "ui/controls/UIControlsFactory.h"

namespace game {
namespace {

// The first description takes the room of both, and shrinks its letters to fit.
constexpr Point DESCRIPTION_GROWTH{1.7, 2.5};
constexpr double DESCRIPTION_FONT_SIZE = 100;
constexpr double DESCRIPTION_SHIFT = -50;

} // namespace

BuildAllItem::BuildAllItem(bool isAllBuilt, bool isActivated, SetData set)
    : GUIPart(TesselAtlas::COMMON_ATLAS_NAME, "ItemBuildAll", &TesselAssets::instance().getAssets()),
      _isAllBuilt(isAllBuilt), _isActivated(isActivated), _set(std::move(set)) {}

void BuildAllItem::onConstructComplete() {
    setText("txt", _set.title());
    showNode("txt", !_isActivated);
    showNode("IconCheckCraft", _isActivated);
    showDescription();

    // Looked up with findNode and tested, so a layout that lacks either sign still works.
    for (const char* sign : {"Btn1Green3.IconCraft", "Btn1Green3.IconCheckCraft"})
        if (DisplayObject* found = findNode(sign))
            found->setVisible(false);
    _button = UIControlsFactory::createLabelStatesButton(&sprite("Btn1Green3"), [this] { _button->setEnabled(false); });
    _button->setText("txt", LangManager::get("activate_btn"));
    _button->setEnabled(_isAllBuilt && !_isActivated);
}

// The growth multiplies the present size: a field of 100 by 40 becomes 170 by 100, and moves 50 to
// the left. A second call would enlarge it again, so it belongs to construction and not to a
// refresh.
void BuildAllItem::showDescription() {
    TextField& description = field("tfDiscription1");
    description.setWidth(description.width() * DESCRIPTION_GROWTH.x);
    description.setHeight(description.height() * DESCRIPTION_GROWTH.y);
    description.setFontSize(DESCRIPTION_FONT_SIZE);
    description.setX(description.x() + DESCRIPTION_SHIFT);
    description.setText(_set.description());
    showNode("tfDiscription2", false);
}

} // namespace game
