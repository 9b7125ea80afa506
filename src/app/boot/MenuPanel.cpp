#include "app/boot/MenuPanel.h"

#include "app/boot/Preloader.h"
#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "engine/tween/Tween.h"
#include "state/ScreenState.h"
#include "ui/root/Root3d.h"
#include "ui/view/GUIView.h"

namespace game {
namespace {

constexpr const char* LAYOUT = "PreloaderMob";
constexpr const char* HIDDEN_NODES[] = {"ProgressBar.Progress.barMask",
                                        "Logo.logo_rus_big",
                                        "BgBtnPlant",
                                        "BtnPlay",
                                        "BtnEnterGroup",
                                        "BtnSocialFb",
                                        "BtnSocialVk",
                                        "BtnSettings",
                                        "PanelSettings"};
constexpr double MASK_CORNER = 36;  ///< the size of its ellipse with low-resolution art
constexpr double SQUAT_BELOW = 1.5; ///< long side to short side

void shrinkOnSquatScreen(DisplayObject& logo, double width, double height) {
    const double aspect = std::max(width, height) / std::min(width, height);
    if (aspect >= SQUAT_BELOW)
        return;
    const double fullWidth = logo.width();
    logo.setScale(aspect - 0.5);
    logo.setX(logo.x() + (fullWidth - logo.width()) / 2);
}

} // namespace

void MenuPanel::made() {
    setName("MenuPanel");
    _assets = TesselAssets::loadNewAssets(
        {LAYOUT}, [this] { onLoadedView(); }, this);
}

void MenuPanel::setText(const std::string& text) {
    if (_status)
        _status->setText(text);
}

void MenuPanel::setPercent(double percent) {
    if (!_percent)
        return;
    _percent->setText(concat(roundHalfUp(percent), " %"));
    _fill->setX(_fillX + _fillWidth * (percent / 100 - 1));
}

void MenuPanel::hide(std::function<void()> onHidden) {
    _onHidden.push_back(std::move(onHidden));
    if (_onHidden.size() > 1)
        return;
    flatten();
    constexpr double FADE_SECONDS = 1;
    tween(this, FADE_SECONDS)->to("alpha", 0)->onDone([this] { onFaded(); })->owner(this);
}

void MenuPanel::dispose() {
    if (_assets) {
        Log::add("[MenuPanel]::onRemovedFromStage");
        announce(); // a start that was faster than the art must not leave the splash behind
        std::exchange(_assets, nullptr)->purge();
    }
    if (_maskTexture)
        _maskTexture->dispose();
    _status = _percent = nullptr;
    Sprite::dispose();
}

void MenuPanel::onLoadedView() {
    Log::add("[MenuPanel]::onLoadedView");
    try {
        if (const Ref<GUIView> view = GUIView::createAndConstructGUIView(_assets, LAYOUT))
            build(*view);
    } catch (const Error& error) {
        Log::e("[MenuPanel]::onLoadedView -", error);
    }
    if (screenState().isNoScreen())
        Root3d::instance().setTouchable(false);
    announce();
}

void MenuPanel::build(GUIView& view) {
    maskFill(view);
    view.showNode("ProgressBar");
    view.showNode("Logo.logo_eng_big");
    for (const char* path : HIDDEN_NODES)
        if (DisplayObject* node = view.findNode(path))
            node->setVisible(false);
    fitToScreen(view);
    _status = &view.field("ProgressBar.txt");
    _percent = &view.field("ProgressBar.tfPercent");
    setText("Load game");
    setPercent(0);
    add(&view);
}

void MenuPanel::maskFill(GUIView& view) {
    _fill = &view.node("ProgressBar.Progress.bar");
    _fillX = toInt32(_fill->x());
    _fillWidth = toInt32(_fill->width());

    Bitmap shape(toInt32(_fillWidth), toInt32(_fill->height()), 0xFFFFFFFF);
    const double corner = MASK_CORNER * DimensionManager::scaleFactor();
    shape.roundCorners(corner, corner);
    _maskTexture = make<Texture>(shape);
    const auto mask = make<Image>(_maskTexture);
    mask->setX(_fillX);
    mask->setY(_fill->y());

    const auto window = make<Sprite>();
    window->setMask(mask);
    window->add(_fill);
    view.sprite("ProgressBar.Progress").add(window);
}

/// The layout spans the screen's width and stands on its bottom edge; the scene covers the screen, and the logo hangs
/// from the top.
void MenuPanel::fitToScreen(GUIView& view) {
    const double width = stage().width(), height = stage().height();
    DisplayObject& scene = view.node("Bg");
    const double designWidth = scene.width(), designHeight = scene.height();
    const double scale = width / designWidth;
    view.setScale(scale);
    view.setX(0);
    view.setY(height - designHeight * scale);

    const double top = -view.y() / scale; // of the screen, in the layout
    scene.setScale(top < 0 ? height / designHeight / scale : 1);
    scene.setX((designWidth - scene.width()) / 2);
    scene.setY(top < 0 ? top : top / 2);

    if (DisplayObject* logo = view.findNode("Logo")) {
        logo->setY(logo->y() + top);
        shrinkOnSquatScreen(*logo, width, height);
    }
}

void MenuPanel::announce() {
    stage().emit(Preloader::VIEW_ADDED_MOBILE);
}

void MenuPanel::onFaded() {
    const std::vector<std::function<void()>> callbacks = std::move(_onHidden);
    dispose();
    for (const auto& callback : callbacks)
        if (callback)
            guarded(callback);
}

} // namespace game
