#include "app/boot/PrePreloaderMobile.h"

#include "app/boot/Preloader.h"
#include "core/log/Log.h"
#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/io/Files.h"
#include "engine/tween/Scheduler.h"
#include "engine/tween/Tween.h"

namespace game {
namespace {

constexpr double FADE_SECONDS = 1;

} // namespace

std::string_view PrePreloaderMobile::pictureFor(double width, double height) {
    if (width <= 320)
        return "IOS_320_480";
    if (width <= 640)
        return height <= 960 ? "IOS_640_960" : "IOS_640_1136";
    if (width == 768 || width == 1536)
        return "IOS_768_1024";
    return width <= 750 ? "IOS_750_1334" : "IOS_1242_2208";
}

void PrePreloaderMobile::made() {
    setName("Splash");
    showPicture();
    stage().on(Preloader::VIEW_ADDED_MOBILE, this, &PrePreloaderMobile::fadeOut);
}

void PrePreloaderMobile::showPicture() {
    const double width = stage().width(), height = stage().height();
    const std::string path = concat("application/", pictureFor(width, height), ".png");
    const std::optional<Bytes> file = files().read(path, Root::Install);
    if (!file)
        return Log::e("[PrePreloaderMobile]::showPicture - cannot read", path);
    const auto fillStage = [this, width, height](const Ref<Texture>& texture) {
        if (!texture)
            return;
        const auto picture = make<Image>(texture);
        picture->setScale(std::max(width / picture->width(), height / picture->height()));
        picture->setX((width - picture->width()) / 2);
        picture->setY((height - picture->height()) / 2);
        add(picture);
    };
    loadTexture(*file, fillStage, this);
}

void PrePreloaderMobile::fadeOut() {
    stage().off(Preloader::VIEW_ADDED_MOBILE, this, &PrePreloaderMobile::fadeOut);
    tween(this, FADE_SECONDS, "easeInBack")->to("alpha", 0)->onDone([this] { dispose(); })->owner(this);
}

} // namespace game
