#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/display/Sprite.h"

#include <optional>
#include <string>

namespace game {

class TutorialOverlay;
struct TourStop;

/// The map tutorial of the first world's seventh level (docs/tutorial.md): Mirel leads the player from stop to stop,
/// through the wheel of the first mine and the building of the house to the mine's first level.
///
/// Between two stops nothing takes touches. It never strands the player: it steps aside for a dialog that is not its
/// own, and ends when a stop does not come, or a login brings another player. Only its end is stored, so a run that is
/// killed takes it from the start.
class MapTour : public Sprite {
public:
    /// For a stop to come into view.
    static constexpr double PATIENCE_SECONDS = 20;

    /// Fills the hooks of `tutorialState()`; once, at the start.
    static void install();
    /// Without a first mine on the map it is over at once, and gives nothing.
    static void startMapTutor();

    MapTour();
    ~MapTour() override;

    bool hits(Point local) override;

private:
    void made() override;
    void begin();
    void enterStop(int index);
    void next();
    void finish(bool isComplete);
    void leave();
    void makeWayForPlayer();

    void onFrame(Event& frame);
    const TourStop& stop() const;
    void show(Rect place);
    void hide();
    void onResize();

    std::string _account; ///< whose tour it is
    Ref<TutorialOverlay> _overlay;
    Ref<Object> _listener;      ///< owns what the stop waits for
    int _index = -1;            ///< of the stop; none while the HUD is being built
    std::optional<Rect> _seen;  ///< where its target was in the frame before
    std::optional<Rect> _shown; ///< what the overlay lights
    double _waited = 0;         ///< seconds
};

} // namespace game
