#include "widgets/panels/SettingsPanel.h"

#include "core/log/DiagnosticsHost.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangEvent.h"
#include "core/text/LangManager.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Unicode.h"
#include "engine/input/TouchEvent.h"
#include "shell/Display.h"
#include "shell/Language.h"
#include "ui/controls/ExtButton.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

#include <algorithm>

namespace game {

namespace {

void chooseNextLanguage() {
    SoundManager::playSound(MSound::CLICK);
    const auto& all = LangManager::VALID_LANGS;
    const auto place =
        static_cast<std::size_t>(std::ranges::find(all, LangManager::currentLanguageName()) - all.begin());
    Language::changeLanguage(all[place + 1 < all.size() ? place + 1 : 0]);
}

void switchNotifications() {
    if (LocalPushManager::choosesByKind())
        DialogManager::showDialog(Dialogs::PopupNotificationOptions);
    else
        LocalPushManager::togglePushEnabled();
}

void leaveLevel() {
    if (GameScreenFace* screen = Display::screenGame())
        screen->exitClickHandler();
}

} // namespace

SettingsPanel::SettingsPanel(DisplayObject* view) : BaseControl(view) {}

SettingsPanel::~SettingsPanel() = default;

void SettingsPanel::initialize() {
    addLanguageButton();
    addSwitch("BtnSound", SoundManager::isSoundEnabled, SoundManager::turnSoundOnOff);
    addSwitch("BtnMusic", SoundManager::isMusicEnabled, SoundManager::turnMusicOnOff);
    addButton("BtnMessage", [this] { sendReport(); });
    addSwitch("BtnNotify", LocalPushManager::pushEnabled, switchNotifications);
    addButton("BtnExit", leaveLevel);
    stage().on(TouchEvent::TOUCH, _listening, [this](TouchEvent& event) { onStageTouch(event); });
}

void SettingsPanel::destroy() {
    _listening->dispose();
    for (ExtButton* each : std::exchange(_buttons, {}))
        each->dispose();
}

/// None when the layout has no such button. It takes touches on twice its width and height.
ExtButton* SettingsPanel::addButton(std::string_view name, std::function<void()> onClick) {
    DisplayObject* view = getParent()->find(name);
    if (!view)
        return nullptr;
    const Rect place = view->bounds();
    const auto area = make<Quad>(2 * place.width, 2 * place.height, 0, 0);
    area->setName(concat(name, "Area"));
    area->setPosition(place.x - place.width / 2, place.y - place.height / 2);
    getParent()->add(area);

    ExtButton* added = _buttons.emplace_back(make<ExtButton>());
    return added->setTextFieldName("txt")->setView(view)->setHit(area)->click(std::move(onClick));
}

void SettingsPanel::addSwitch(std::string_view name, bool (*isOn)(), void (*flip)()) {
    const auto onClick = [flip] {
        SoundManager::playSound(MSound::CLICK);
        flip();
    };
    if (ExtButton* added = addButton(name, onClick))
        added->setChecked(isOn())->click([added, isOn] { added->setChecked(isOn()); });
}

void SettingsPanel::addLanguageButton() {
    ExtButton* added = addButton("BtnLanguage", chooseNextLanguage);
    if (!added)
        return;
    const auto label = [added] { added->setText(upper(LangManager::currentLanguageName())); };
    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, _listening, label);
    label();
}

void SettingsPanel::sendReport() {
    Log::add(DiagnosticsHost::instance().applicationDump());
    Log::sendReport();
    SoundManager::playSound(MSound::CLICK);
    hide();
}

void SettingsPanel::onStageTouch(TouchEvent& event) {
    if ((button && event.touch(button)) || event.touch(getParent()))
        return;
    if (std::ranges::count(event.allTouches(), TouchPhase::Began, &Touch::phase) > 0)
        hide();
}

} // namespace game
