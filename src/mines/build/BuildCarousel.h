#pragma once

#include "mines/build/BuildMobItemRenderer.h"
#include "widgets/map/TapWatch.h"

#include <functional>
#include <vector>

namespace game {

/// The buildings at the foot of the build dialog, on a strip that a swipe or a tap moves. The current one stands in the
/// second place.
class BuildCarousel final : public Object {
public:
    static constexpr int PAGES = 4;
    static constexpr double SWIPE = 30;
    static constexpr double MOVE_SECONDS = 0.5;

    /// Those that can be built in the first world, by their level.
    static std::vector<Value> buildings();
    /// The dot that is lit for the building at that index: the buildings are shared out evenly, the odd ones in front.
    static int pageOf(int index, int count);

    /// `panel` is the layout's "PanelBuild". `onArrive` gets the entry of each building that becomes the current one.
    BuildCarousel(Sprite& panel, std::function<void(const Value& entry)> onArrive);

    /// At once. Nothing happens for one that is not on the strip.
    void jumpTo(const Value& buildingId);
    bool isScrolling() const { return _isScrolling; }

private:
    void made() override;
    void addCells();
    void addDots();
    void onTouch(TouchEvent& event);
    double swipeOf(const Touch& touch);
    void moveTo(int index);
    void arrive(int index);
    void showPage();
    double offsetOf(int index) const { return _itemWidth * (1 - index); }
    Point along(double way) const { return _isRow ? Point{way, 0} : Point{0, way}; }

    Ref<Sprite> _panel;
    std::function<void(const Value&)> _onArrive;
    bool _isRow; ///< in portrait
    Ref<Sprite> _area = make<Sprite>();
    Ref<Sprite> _strip = make<Sprite>();
    std::vector<Ref<BuildMobItemRenderer>> _cells;
    std::vector<Ref<DisplayObject>> _litDots;
    double _itemWidth = 0;
    int _current = 0;
    bool _isScrolling = false;
    TapWatch _tap;
    bool _hasSwiped = false; ///< the touch that is down
    double _mouseWay = 0;
};

} // namespace game
