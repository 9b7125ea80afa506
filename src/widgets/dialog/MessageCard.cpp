#include "widgets/dialog/MessageCard.h"

namespace game {

Ref<MessageCard> MessageCard::show(Words words, OnAnswer onAnswer) {
    const auto card = make<MessageCard>(std::move(words));
    card->open(std::move(onAnswer));
    return card;
}

MessageCard::MessageCard(Words words) : OverlayCard("MessageCard"), _words(std::move(words)) {}

void MessageCard::onConstructComplete() {
    setText("tfTitle", _words.title);
    setText("tfHeadline", _words.headline);
    setText("txt", _words.text);
    if (_words.no.empty()) {
        node("BtnYes").setX((node("BtnNo").x() + node("BtnYes").x()) / 2);
        showNode("BtnNo", false);
    } else {
        labelButton("BtnNo", _words.no, [this] { answer(false); });
    }
    labelButton("BtnYes", _words.yes, [this] { answer(true); });
    OverlayCard::onConstructComplete();
}

} // namespace game
