#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>

namespace game {

/// The top of the game's display tree. Whatever is added to it lands in the game container; lookups see the root's own
/// two children.
///
/// `setTouchable(false)` is the input lock of the whole game. Only the loader layer lies outside it.
class Root3d : public Sprite {
public:
    static constexpr const char* LOG_CH = "[Root3D]";

    /// The one of this run. It is on the stage from the turn after initTessel().
    static Root3d& instance();
    /// Starts the engine, once.
    static void initTessel(std::function<void()> onRootCreated = {});

    // The three levels, from the back.
    /// For a location that fills the screen.
    static Sprite& gameOrMapLayer();
    Sprite& gameContainer();
    /// On the stage above the root, for the spinner.
    static Sprite& loaderLayer();

    void addAt(Ref<DisplayObject> child, int index) override;
    void remove(DisplayObject* child, bool dispose = false) override;
    void removeAt(int index, bool dispose = false) override;
    void removeRange(int begin, int end, bool dispose = false) override;

private:
    Root3d& withLayers();

    Ref<Sprite> _gameOrMapLayer;
    Ref<Sprite> _gameContainer;
    Ref<Sprite> _loaderLayer;
};

} // namespace game
