#include "friends/mail/MailItemRenderer.h"

#include "assets/TesselAtlas.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "friends/mail/MailAnswers.h"
#include "friends/mail/MailWording.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsManager.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/images/ImageLoader.h"

namespace game {
namespace {

constexpr const char* STRANGER = "Anonym";
constexpr double VIP_SCALE = 0.8;
constexpr Point VIP_PLACE{-22, -16}; ///< on the corner of the frame

int roomForLives() {
    return UserBoosters::getCountById(ShopListItems::AMULET_OF_LIFE) > 0 ? 0 : player().max_life() - player().life();
}

} // namespace

MailItemRenderer::MailItemRenderer() : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME, "MailItem") {}

MailItemRenderer::~MailItemRenderer() = default;

void MailItemRenderer::dispose() {
    if (data() && data()->timeTf() == _timer.get())
        data()->setTimeTf(nullptr);
    ItemRenderer::dispose();
}

void MailItemRenderer::onConstructComplete() {
    DisplayObject& background = *at(0);
    background.setTouchable(true);
    _size = {background.width(), background.height()};

    _accept = UIControlsFactory::createStatesButton(&node("BtnOkMail"), [this] { answerBy(MailAnswers::accept); });
    _sendLife =
        UIControlsFactory::createStatesButton(&node("BtnSendLifeMail"), [this] { answerBy(MailAnswers::sendLife); });
    _timer = dynamic_cast<TextField*>(findNode("tfMailTimer"));
    _photo = make<ImageLoader>(&node("FriendAvatar.ContainerImage"));
    _vip = picture("Vip");
    _vip->setName("Vip");
    _vip->setScale(VIP_SCALE);
    _vip->setPosition(VIP_PLACE);
    sprite("FriendAvatar").add(_vip);
    EventManager::add(MailAnswers::CHANGED, this, &MailItemRenderer::showButtons);
}

void MailItemRenderer::showItem() try {
    const SocApiUser* sender = FriendsManager::instance().getFriendById(data()->user_id);
    showWords(sender ? sender->first_name : STRANGER);
    showButtons();
    if (sender)
        _photo->load(sender->photo);
    _vip->setVisible(sender && sender->vip);
    if (_timer) {
        data()->setTimeTf(_timer.get());
        _timer->setText(data()->timerText());
        _timer->setVisible(data()->timeleft() > 0); // a paid gift waits for ever
    }
    EventManager::dispatch(GameEvent(GameEvent::UPDATE_MAIL_COUNT));
} catch (const std::exception& error) {
    Log::e("[MailItemRenderer]", error);
}

void MailItemRenderer::showWords(const std::string& senderName) {
    const MailWording wording = MailWording::of(*data(), senderName);
    setText("tfTitle", wording.title);
    setText("txt", wording.description);
    for (const char* name : {MailWording::LIFE, MailWording::COIN, MailWording::COINS, MailWording::GIFT})
        if (DisplayObject* icon = findNode(name))
            icon->setVisible(wording.icon == name);
}

void MailItemRenderer::showButtons() {
    if (!data())
        return;
    const int kind = data()->request_id;
    const bool isFree = !MailAnswers::isUnderWay(*data());
    _thanksRefused |= kind == FriendRequest::FRIEND_SEND_LIFE_THANKS && roomForLives() <= 0;
    // A life that finds no room when it arrives is lost, so those on their way count as being there.
    const bool mustWait =
        _thanksRefused || (MailAnswers::bringsLife(kind) && roomForLives() <= MailAnswers::livesUnderWay());

    _sendLife->setEnabled(isFree);
    _sendLife->setVisible(kind == FriendRequest::FRIEND_REQUEST_LIFE);
    _accept->setEnabled(isFree && !mustWait);
    _accept->setVisible(kind != FriendRequest::FRIEND_REQUEST_LIFE);
}

void MailItemRenderer::answerBy(void (*answer)(UserMailData&)) {
    SoundManager::playSound(MSound::CLICK);
    answer(*data());
}

} // namespace game
