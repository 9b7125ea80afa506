#pragma once

#include "widgets/dialog/OverlayCard.h"

namespace game {

/// A message with one button, or a question with two, above the whole game. Enter says yes, the back key no.
class MessageCard : public OverlayCard {
public:
    struct Words {
        std::string title;
        std::string headline; ///< large, at most two lines
        std::string text;
        std::string yes;
        std::string no; ///< empty for a message
    };

    static Ref<MessageCard> show(Words words, OnAnswer onAnswer = {});

    explicit MessageCard(Words words);

private:
    void onConstructComplete() override;
    void onEnterKey() override { answer(true); }

    Words _words;
};

} // namespace game
