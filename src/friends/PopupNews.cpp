#include "friends/PopupNews.h"

#include "analytics/Stat.h"
#include "core/config/IpManager.h"
#include "core/util/Texts.h"
#include "engine/tween/Scheduler.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "social/OxaSocApi.h"
#include "ui/images/ImageLoaderA.h"

namespace game {
namespace {

constexpr double FADE_SECONDS = 0.3;

/// A gift's type is "coins_" and an amount, or "booster_" and an id.
std::string amountOf(const Value& gift) {
    const std::string type = gift["type"].toText(), count = gift["count"].toText();
    const std::vector<std::string_view> words = split(type, '_');
    if (words.size() < 2)
        return count;
    if (words[0] == "coins")
        return concat(LangManager::get("seeds"), " x", words[1]);
    const Booster* item = words[0] == "booster" ? ShopListItems::getBoosterById(Value(words[1]).toInt()) : nullptr;
    if (!item)
        return count;
    if (item->id() == ShopListItems::VIP_SUBSCRIPTION_30_DAY || item->id() == ShopListItems::VIP_SUBSCRIPTION_3_DAY)
        return LangManager::joined(std::to_string(item->expires_by_days()),
                                   LangManager::dimensionsDays(item->expires_by_days()));
    return "x " + count;
}

} // namespace

PopupNews::PopupNews() : DialogOf({.pack = oriented("PopupNews") + NAME_BTTN_MODE}) {}

void PopupNews::onConstructComplete() {
    closeButton();
    plainShareButton("BtnTell", [this] { share(); });
    setText("tfTitle", LangManager::get("news_text1") + "\n" + LangManager::get("news_text2"));
    for (const char* name : {"tfTitle", "tfDiscription", "txt", "tfCount"})
        field(name).setAutoScale(true);
    fillPage();
    DialogOf::onConstructComplete();
}

void PopupNews::fillPage() {
    const Value news = data().news;
    const auto onLoaded = [this](const std::optional<Bitmap>& picture) {
        if (picture)
            showBanner(*picture);
    };
    ImageLoaderA::addLoading(
        concat(IpManager::serverURL(), "/assets/posting/600/", news["banner"].toText(), ".jpg?rev=0"), onLoaded, this);
    putPicture("ContainerIconValue", picture("present"));
    setText("tfCount", amountOf(news["gift_data"]));
}

void PopupNews::showBanner(const Bitmap& picture) {
    dropBanner();
    Sprite& holder = sprite("ImageNews");
    _banner = make<Image>(make<Texture>(picture));
    _banner->setPosition((holder.width() - _banner->width()) / 2, (holder.height() - _banner->height()) / 2);
    _banner->setAlpha(0);
    holder.add(_banner);
    tween(_banner, FADE_SECONDS, "easeInOut")->to("alpha", 1)->owner(_banner);
}

void PopupNews::dropBanner() {
    if (!_banner)
        return;
    _banner->texture()->dispose();
    discard(_banner);
}

void PopupNews::share() {
    // No owner: a post that went out is reported, also when the dialog was closed meanwhile.
    const auto onPosted = [dialog = Weak(this)](const std::string& postId) {
        Stat::feedPost("popup_news", player().mirel_level(), player().network_id, postId);
        if (dialog && dialog->dialogActive)
            dialog->hide();
    };
    const WallPostImageType* image = WallPostImageType::byConstantName(data().news["post"].toText());
    if (SocApiNetwork* network = OxaSocApi::api())
        network->sendNoticeOnWall({}, LangManager::get("news_text"), image ? *image : WallPostImageType(""),
                                  {onPosted, nullptr});
}

} // namespace game
