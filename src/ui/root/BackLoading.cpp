#include "ui/root/BackLoading.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/base/RunState.h"
#include "engine/display/Blur.h"
#include "engine/display/Quad.h"
#include "engine/tween/Scheduler.h"
#include "ui/root/Root3d.h"
#include "ui/root/ScreenShot.h"
#include "ui/root/Spinner.h"

namespace game {
namespace {

constexpr double BLUR = 10;
/// Cut off each edge of the backdrop, where the blur fades.
constexpr double FADED_EDGE = 10;
constexpr double SPINNER_FADE_SECONDS = 0.3;

struct Covers {
    Ref<Sprite> backContainer = make<Sprite>();
    Ref<Image> backdrop;
    Ref<Spinner> spinner;
    Ref<Quad> spinnerBack;
    std::function<DisplayObject*()> defaultSource;
};

Covers& covers() {
    return runState<Covers>();
}

void dropBackdrop() {
    if (const Image* image = covers().backdrop) {
        if (image->filter())
            image->filter()->dispose();
        image->texture()->dispose();
    }
    discard(covers().backdrop);
}

Ref<Image> makeBackdrop(DisplayObject& source, bool blurred) {
    const Ref<Image> image = ScreenShot::getBlurScreenShot(source);
    image->centerPivot();
    image->setPosition(image->pivotX(), image->pivotY());
    if (blurred) {
        const auto blur = make<Blur>(BLUR, BLUR);
        blur->setResolution(DimensionManager::HD() ? 0.5 : 1);
        blur->cache();
        image->setFilter(blur);
    }
    return image;
}

/// Most waits are over in a few frames, and would be a flash. Only a sheet that has to hide something is there at once.
void fadeSpinnerIn(bool atOnce) {
    Sprite& layer = Root3d::loaderLayer();
    scheduler().removeTweens(&layer);
    layer.setAlpha(atOnce ? 1 : 0);
    if (!atOnce)
        tween(&layer, SPINNER_FADE_SECONDS, "easeIn")->to("alpha", 1)->owner(&layer);
}

} // namespace

// The spinner

void BackLoading::addSpinner(double rollDuration, double backAlpha, std::string_view reason) {
    Log::i(LOG_CH, "::addSpinner - ", reason);
    Covers& shown = covers();
    if (!shown.spinner || backAlpha >= 1)
        fadeSpinnerIn(backAlpha >= 1);
    if (!shown.spinner)
        shown.spinner = make<Spinner>(rollDuration);
    if (backAlpha > 0) {
        if (!shown.spinnerBack)
            shown.spinnerBack = make<Quad>(DimensionManager::W(), DimensionManager::H());
        shown.spinnerBack->setAlpha(backAlpha);
        Root3d::loaderLayer().add(shown.spinnerBack);
    } else {
        discard(shown.spinnerBack);
    }
    Root3d::loaderLayer().add(shown.spinner);
    onResize();
}

void BackLoading::removeSpinner() {
    if (!Root3d::instance().touchable())
        return Log::w(LOG_CH, "::removeSpinner - touchable=false : return");
    Log::add(LOG_CH, "::removeSpinner");
    if (!covers().spinner)
        return;
    discard(covers().spinner);
    discard(covers().spinnerBack);
    Log::add(LOG_CH, "::removeSpinner -  removed");
}

bool BackLoading::checkBackLoading() {
    return covers().spinner != nullptr;
}

// The backdrop

void BackLoading::setDefaultSource(std::function<DisplayObject*()> source) {
    covers().defaultSource = std::move(source);
}

void BackLoading::makeScreenshot(DisplayObject* source, bool blur) {
    if (!source && covers().defaultSource)
        source = covers().defaultSource();
    if (!source)
        return Log::w(LOG_CH, "::makeScreenshort - no map in makeScreenshort ", "source=null");
    Log::add(LOG_CH, "::makeScreenshort - START!!!!!", source->name());
    try {
        dropBackdrop();
        covers().backdrop = makeBackdrop(*source, blur);
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("makescreenshot", error);
    }
    Log::add(LOG_CH, "::makeScreenshort - DONE!!!!!");
}

void BackLoading::addToStage() {
    if (!covers().backdrop)
        return;
    covers().backdrop->setAlpha(1);
    backContainer().add(covers().backdrop);
}

void BackLoading::fadeBack(const std::function<void()>& callback) {
    if (!covers().backdrop)
        return;
    Log::add(LOG_CH, "::fadeBackEnd");
    dropBackdrop();
    Log::add(LOG_CH, "::fadeBackEnd - _callB", callback != nullptr);
    if (callback)
        callback();
}

Sprite& BackLoading::backContainer() {
    return *covers().backContainer;
}

void BackLoading::onResize() {
    const Covers& shown = covers();
    const double width = DimensionManager::W();
    const double height = DimensionManager::H();
    if (shown.spinnerBack) {
        shown.spinnerBack->setWidth(width);
        shown.spinnerBack->setHeight(height);
    }
    if (shown.spinner)
        shown.spinner->setPosition(DimensionManager::screenCenter());
    if (shown.backdrop) {
        const Texture& picture = *shown.backdrop->texture();
        const auto cover = [](double room, double side) { return room / std::max(1.0, side - 2 * FADED_EDGE); };
        shown.backdrop->setPosition(DimensionManager::screenCenter());
        shown.backdrop->setScale(std::max(cover(width, picture.width()), cover(height, picture.height())));
    }
}

} // namespace game
