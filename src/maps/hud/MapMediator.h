#pragma once

namespace game {

/// Which of its two navigation buttons the HUD offers on the main map. The map reports after each scroll; the state
/// outlasts every HUD.
class MapMediator {
public:
    enum State { STATE_TO_HOME = 0, STATE_TO_LEVEL = 1 };

    MapMediator() = delete;

    static State currentState();
    /// A HUD that is built shows it at once.
    static void setNavigationState(State state);

    // Scrolling the main map, if there is one, and offering the way back.
    static void positToMe();
    static void positToHome();
};

} // namespace game
