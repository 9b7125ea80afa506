#pragma once

#include "social/mail/UserMailData.h"
#include "widgets/dialog/KitDialog.h"
#include "widgets/shop/PageDots.h"

namespace game {

class List;

/// The letters of friends, four to a page. A player without a social network is asked to log in instead.
class PopupMail : public KitDialog {
public:
    PopupMail();
    ~PopupMail() override;

    /// Makes the rows anew from the incoming mail. The dialog does that itself whenever the mail changes.
    void initMail();

private:
    void onConstructComplete() override;
    void onLoginChanged() override;
    void makeList();
    void showLogin();

    Ref<List> _list;
    PageDots _dots;
    std::vector<Ref<UserMailData>> _mail; ///< that the rows were made from
    bool _asksToLogIn = false;
};

} // namespace game
