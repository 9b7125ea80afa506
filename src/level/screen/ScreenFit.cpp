#include "level/screen/ScreenFit.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/display/Image.h"
#include "level/screen/Hud.h"
#include "match3/board/FruitField.h"
#include "player/catalog/LocationList.h"
#include "rules/LevelParams.h"
#include "ui/view/GUIView.h"

#include <algorithm>

namespace game {

namespace {

constexpr double BOARD_SIZE = FIELD_MAX_SIZE * CELL_WIDTH;

/// By the places of Mirel's world; those of the first world take them in the same order.
constexpr const char* BACKGROUNDS[] = {
    "Kitchen", // Witch Hat Cottage
    "Forest",  // Frog Pond
    "Garden",  // Pumpkin Patch
    "Lane",    // Lantern Lane
    "Herbs",   // Herb Garden
    "Meadow",  // Bee Meadow
    "Arbor",   // Rose Arbor
    "Steps",   // Snail Steps
};

struct Frame {
    bool portrait = DimensionManager::isPortrait();
    double width = DimensionManager::W();
    double height = DimensionManager::H();
    double mx = width * (portrait ? 0.05 : 0.04); ///< the margins
    double my = height * (portrait ? 0.04 : 0.05);
};

DisplayObject& scaled(DisplayObject& node, double width) {
    node.setScale(node.scale() * width / node.width());
    return node;
}

/// Each is scaled first, and then placed by its new size.
void stretchPanels(GUIView& screen, const Frame& frame) {
    scaled(screen.node(Hud::TOP), frame.width / 0.975).setPosition(0, frame.my * 0.25);
    scaled(screen.node(Hud::BOSS), frame.width).setPosition(0, 0);
    DisplayObject& tray = scaled(screen.node(Hud::TRAY), frame.width);
    tray.setPosition(0, frame.height - tray.height() - frame.my / 2);

    DisplayObject& button = screen.node(Hud::SETTINGS + ".BtnSettings");
    button.setScale(button.scale() * tray.height() / button.height() * 0.6);
    button.setPosition(frame.width - button.width() - frame.mx / 2, frame.height - button.height() - frame.my / 2);
    DisplayObject& settings = screen.node(Hud::SETTINGS + ".PanelSettings");
    settings.setScale(button.scale());
    settings.setPosition(button.x(), button.y() + button.height() - settings.height());

    DisplayObject& apply = scaled(screen.node(Hud::APPLY), frame.width * 0.7);
    apply.setPosition((frame.width - apply.width()) / 2, frame.height - apply.height());
}

BoardArea areaBetweenPanels(GUIView& screen, const Frame& frame, bool boss) {
    const DisplayObject& image = screen.node(Hud::BOSS + ".ImageBoss");
    const double underBoss = image.bounds().bottom() * screen.node(Hud::BOSS).scale() + frame.my / 2;
    const double top = boss ? underBoss : screen.node(Hud::TOP).height() + frame.my / 2;
    const double bottom = frame.height - (screen.node(Hud::TRAY).height() + frame.my);
    const double width = frame.width - 2 * frame.mx;
    return {{frame.mx, top, width, bottom - top}, std::min(width, bottom - underBoss) / BOARD_SIZE};
}

BoardArea areaBesidePanels(GUIView& screen, const Frame& frame, bool boss) {
    const auto rightOf = [&screen](const std::string& path) {
        return screen.node(path).x() + screen.node(path).width();
    };
    const double left = rightOf(boss ? Hud::BOSS : Hud::TOP);
    const double right = frame.width - (screen.node(Hud::TRAY).width() + frame.mx);
    const double height = frame.height - 2 * frame.my;
    return {{left + frame.my / 2, frame.my, right - (left + frame.mx), height},
            std::min(right - (rightOf(Hud::BOSS) + frame.mx / 2), height) / BOARD_SIZE};
}

} // namespace

void BoardArea::place(FruitField& field) const {
    const Point middle = (field.getFieldStart() + field.getFieldEnd() + GridPoint{1, 1}).corner() * 0.5;
    field.setScale(scale);
    field.setPosition(area.center() - middle * scale);
    Log::add("[ScreenGame] scaleField: ", field.x(), field.y());
}

std::string ScreenFit::backgroundOf(const LevelParams& level) {
    const int place = std::max(0, level.shownNumber() - 1) / LocationList::LEVELS_PER_LOCATION;
    const char* scene = level.isMineLevel() ? "Forest" : BACKGROUNDS[place % std::ssize(BACKGROUNDS)];
    return concat("LevelBackground", level.isBossLevel() ? "Tower" : scene);
}

void ScreenFit::showBackground(GUIView& screen, const std::string& name) {
    Ref<Texture> texture = TesselAssets::instance().getTexture(name);
    if (!texture)
        return Log::w("[ScreenGame]", "no background", name);
    Sprite& backgrounds = screen.sprite("LevelBackgrounds");
    backgrounds.add(make<Image>(std::move(texture)));
    const Frame frame;
    backgrounds.setScale(std::max(frame.width / backgrounds.width(), frame.height / backgrounds.height()));
    backgrounds.setPosition((frame.width - backgrounds.width()) / 2, (frame.height - backgrounds.height()) / 2);
}

BoardArea ScreenFit::fitPanels(GUIView& screen, bool boss) {
    const Frame frame;
    if (!frame.portrait)
        return areaBesidePanels(screen, frame, boss);
    stretchPanels(screen, frame);
    return areaBetweenPanels(screen, frame, boss);
}

} // namespace game
