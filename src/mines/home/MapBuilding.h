#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/display/Sprite.h"
#include "engine/formats/Value.h"
#include "widgets/map/TapWatch.h"

namespace game {

class BuildWorks;

/// A building of the home. It gives behaviour to a node of the layout whose children are its states, the unbuilt one
/// first: it shows one of them, opens the build dialog at a tap, and has the hammers work on it.
class MapBuilding final : public Object {
public:
    static constexpr double LOCK_MS = 1000;

    /// The second part lies elsewhere in the order of drawing, and has states of its own.
    explicit MapBuilding(Sprite& building, Sprite* secondPart = nullptr);
    ~MapBuilding() override;
    void dispose() override;

    // What and where it is, in the home's coordinates.
    Sprite& building() const { return *_building; }
    const std::string& buildingName() const { return _building->name(); }
    int statesCount() const { return _building->count(); }
    Point position() const { return bounds().center(); }
    Rect bounds() const { return _building->bounds(); }

    /// A state that it does not have shows nothing.
    void setState(int index);
    /// With the building's entry of the catalog, PopupBuff follows the callback.
    void playBuildAnimation(Callback<> onComplete, const Value& entryToCelebrate = {});

    /// Taps are refused; it ends by itself after LOCK_MS.
    bool lockClick() const;
    void setLockClick(bool locked);

private:
    void made() override;
    void showPlates(Sprite& state) const;
    void onTouch(TouchEvent& event);
    bool takesTouches() const;
    void onTap();
    void select();
    void onBuildAnimationComplete();

    Ref<Sprite> _building;
    Ref<Sprite> _secondPart;
    TapWatch _tap;
    int _lockTimer = 0;
    Ref<BuildWorks> _works; ///< while the hammers work
    Callback<> _onComplete;
    Value _entryToCelebrate;
};

} // namespace game
