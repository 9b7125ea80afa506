#pragma once

#include "assets/AssetManagerZip.h"
#include "engine/display/Sprite.h"
#include "engine/text/TextField.h"
#include "shell/Screens.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class GUIView;

/// The loading screen: a scene, the logo, and a bar with a status text. It sends VIEW_ADDED_MOBILE when it is built,
/// or has turned out to have no art; what it is told before that is lost.
class MenuPanel : public Sprite, public LoadingScreenFace {
public:
    void setText(const std::string& text);
    void setPercent(double percent);

    void hide(std::function<void()> onHidden) override;
    void dispose() override;

private:
    void made() override;
    void onLoadedView();
    void build(GUIView& view);
    void maskFill(GUIView& view);
    void fitToScreen(GUIView& view);
    void announce();
    void onFaded();

    Ref<AssetManagerZip> _assets;
    Ref<Texture> _maskTexture;
    // None until it is built.
    Ref<TextField> _status;
    Ref<TextField> _percent;
    Ref<DisplayObject> _fill;
    double _fillX = 0; ///< at 100 %
    double _fillWidth = 0;

    std::vector<std::function<void()>> _onHidden; ///< not empty while it fades
};

} // namespace game
