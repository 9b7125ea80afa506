#pragma once

#include "engine/display/Image.h"
#include "engine/graphics/Bitmap.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Announces an update of the game with a banner from the web server and a gift, and lets the player post that.
class PopupNews : public DialogOf<NewsData, KitDialog> {
public:
    PopupNews();

    /// Fades in, in place of the one before.
    void showBanner(const Bitmap& picture);

private:
    void onConstructComplete() override;
    void onDispose() override { dropBanner(); }
    void fillPage();
    void dropBanner();
    void share();

    Ref<Image> _banner;
};

} // namespace game
