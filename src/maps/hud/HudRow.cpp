#include "maps/hud/HudRow.h"

#include "maps/hud/HudActions.h"
#include "shell/MobileNetworkingManager.h"
#include "state/CurrentNetwork.h"
#include "ui/controls/Button.h"
#include "ui/controls/ConnectButton.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/view/GUIHelper.h"
#include "ui/view/GUIView.h"
#include "widgets/panels/SettingsPanel.h"

namespace game {
namespace {

constexpr double SPACING = 1.2; ///< of a button's width
constexpr double CONNECTED_ALPHA = 0.5;

} // namespace

HudRow::HudRow(GUIView& hud, const std::string& holder) {
    setName("row");
    const auto take = [&](const char* name) -> Sprite& {
        Sprite& node = hud.sprite(holder + "." + name);
        add(&node);
        node.setPosition(0, 0);
        return node;
    };
    // A control ends when its node leaves the stage, so the row must be there before it takes any.
    hud.add(this);
    const auto once = [this](void (*go)()) {
        return [this, go] {
            GUIHelper::ignoreDoubleTap(*this); // the way back takes the place of the way there
            go();
        };
    };
    _home = UIControlsFactory::createStatesButton(&take("BtnHome"), once(HudActions::goHome));
    _toMe = UIControlsFactory::createStatesButton(&take("BtnPoint"), once(HudActions::goToPlayer));
    _step = _home->width() * SPACING;
    bindSocial(take("BtnSocial"));
    _addFriends = UIControlsFactory::createStatesButton(&take("BtnSocialUserAdd"), HudActions::inviteFriends);

    DisplayObject& panel = hud.node(holder + ".ElementsSettings.PanelSettings");
    DisplayObject& button = hud.node(holder + ".ElementsSettings.BtnSettings");
    bindSettings(take("ElementsSettings"), panel, button);
    _social->setY(_settingsButton->height() - _social->height());
    offer(Navigation::None);
    refreshNetwork();
}

HudRow::~HudRow() = default;

void HudRow::bindSocial(Sprite& node) {
    if (DisplayObject* otherNetwork = node.find("BtnSocialBg_vk"))
        otherNetwork->setVisible(false);
    _social = make<ConnectButton>(&node, [this] {
        _social->setEnabled(false);
        MobileNetworkingManager::connectToSocialWeb();
    });
}

void HudRow::bindSettings(Sprite& group, DisplayObject& panel, DisplayObject& button) {
    _settings = make<SettingsPanel>(&panel);
    _settings->hide();
    _settings->button = &button;
    _settingsButton = UIControlsFactory::createStatesButton(&button, [this] {
        if (HudActions::mayToggleSettings())
            _settings->setVisible(!_settings->isShowing());
    });
    group.setPosition(_step + _social->width() * SPACING, -button.y());
}

void HudRow::refreshNetwork() {
    _social->setAlpha(CurrentNetwork::isNO() ? 1 : CONNECTED_ALPHA);
    _social->setEnabled(true);
    _social->updateStateButton();
    showTexts();
    _addFriends->setVisible(CurrentNetwork::isSoc());
    arrange();
}

void HudRow::showTexts() {
    _social->setText(LangManager::get(CurrentNetwork::isNO() ? "connect_btn" : "disconnect_btn"));
}

void HudRow::offer(Navigation navigation) {
    _home->setVisible(navigation == Navigation::Home);
    _toMe->setVisible(navigation == Navigation::ToMe);
    arrange();
}

void HudRow::arrange() {
    double x = _step;
    for (BaseControl* button : std::initializer_list<BaseControl*>{_social, _addFriends, _toMe, _home}) {
        if (!button->visible())
            continue;
        button->setX(x);
        x -= _step;
    }
}

double HudRow::buttonHeight() const {
    return _settingsButton->height();
}

std::vector<Ref<BaseControl>> HudRow::lockable() const {
    return {_settingsButton, _home, _toMe, _social};
}

} // namespace game
