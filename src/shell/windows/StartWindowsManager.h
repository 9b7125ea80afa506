#pragma once

#include "engine/base/Ref.h"
#include "shell/windows/StartSequence.h"

#include <deque>
#include <string>
#include <vector>

namespace game {

class TesselBaseDialog;

/// Schedules for promotional and reminder windows, which it knows by name: a sequence for the start, a queue of
/// windows that repeat after a delay, and two rounds of random ones. The game starts none of them; what really greets
/// the player is StartWindows.
class StartWindowsManager {
public:
    static constexpr int LIMIT_WINDOWS = 2; ///< from the queue, in a run

    // When a window of the queue may come again.
    static constexpr int DELAY_ALWAYS = 0;
    static constexpr int DELAY_DAYLY = 1;   ///< on another day of the month
    static constexpr int DELAY_2_OR_4 = 24; ///< days; four for who has bought from a coin sale
    static constexpr int DELAY_WEEKLY = 7;
    static constexpr int DELAY_ONCE = -1; ///< until `setShown`

    StartWindowsManager();
    static StartWindowsManager& instance();

    // At the start.
    void addWindowsOnStartGame(const Value& reported) { onStart.build(reported); } ///< nothing here calls it
    void showWindowsOnStartGame() const { onStart.open(); }                        ///< nothing here calls it

    // The queue.
    void addToShow(const std::string& name, int delay = DELAY_ALWAYS); ///< nothing here calls it
    /// A window of the queue was closed: the next one follows.
    void closeWindow(const std::string& name);          ///< nothing here calls it
    void clearQueueWindows() { _queueWindows.clear(); } ///< nothing here calls it
    static void setShown(const std::string& name);      ///< nothing here calls it

    // The random windows, of a level and of a map.
    void showRandomWindow();
    void addToRandom(const std::string& name) { _inLevel.add(name); }
    void addToRandomOnMap(const std::string& name) { _onMap.add(name); }
    void removeFromRandom(const std::string& name);
    void removeAllVipsFromRandom();
    void reloadVIP() { removeAllVipsFromRandom(); } ///< nothing here calls it

    // One window that can be closed from anywhere.
    void setActiveWIndow(TesselBaseDialog* window); ///< nothing here calls it
    void closeActiveWindow();                       ///< nothing here calls it

    StartSequence onStart;
    Value actionDialogData = Value::object(); ///< {end_date}
    /// While either is set no random window opens; while the first is, no map starts a level by itself.
    bool isPopupActive = false;
    bool isDialogActive = false;

private:
    struct Round {
        void add(const std::string& name);
        /// The others keep their turn.
        void remove(const std::string& name);

        std::vector<std::string> names;
        size_t next = 0;
    };

    void showNextOfQueue();
    /// False when it was held back or has given way to another.
    bool showWindow(const std::string& name);
    bool giveWay(const std::string& name);

    std::deque<std::string> _queueWindows;
    int _alreadyShow = 0;
    Round _inLevel;
    Round _onMap;
    Weak<TesselBaseDialog> _activeWindow;
};

} // namespace game
