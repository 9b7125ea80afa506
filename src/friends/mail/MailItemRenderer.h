#pragma once

#include "social/mail/UserMailData.h"
#include "ui/lists/IItemRenderer.h"
#include "ui/view/GUIPart.h"

namespace game {

class Button;
class ImageLoader;

/// The row of one letter: who has sent what, how long it waits, and the button that answers it.
class MailItemRenderer : public ItemRenderer<Ref<UserMailData>, GUIPart> {
public:
    MailItemRenderer();
    ~MailItemRenderer() override;
    void dispose() override;

    double w() const override { return _size.x; }
    double h() const override { return _size.y; }

private:
    void onConstructComplete() override;
    void showItem() override;
    void showWords(const std::string& senderName);
    void showButtons();
    void answerBy(void (*answer)(UserMailData&));

    Point _size; ///< of the background
    Ref<Button> _accept;
    Ref<Button> _sendLife;
    Ref<ImageLoader> _photo;
    Ref<DisplayObject> _vip;
    Weak<TextField> _timer;
    bool _thanksRefused = false; ///< a life that came as thanks has once found no room
};

} // namespace game
