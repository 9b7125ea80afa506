#pragma once

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "engine/time/Promise.h"
#include "player/saves/Saves.h"
#include "state/CurrentNetwork.h"

namespace game {

/// Has the commands of a level's dialogs fail, which the emulator on the device hardly ever does by itself.
class Refusals : public Object {
public:
    /// Its reply finds the player on another network than the one that it was made for.
    void failNextStart() {
        EventManager::add(GameEvent::GAME_START_LEVEL, this, [this] {
            if (std::exchange(_hasFailed, true))
                return;
            const Deferred<> beforeTheReply;
            beforeTheReply.promise().then([own = CurrentNetwork::network()] { CurrentNetwork::setNetwork(own); });
            beforeTheReply.resolve();
            CurrentNetwork::setNetwork(CurrentNetwork::GAME_SERVICE);
        });
        _hasFailed = false;
    }
    /// The save has fewer coins than the dialog knows of.
    static void failNextPurchase() {
        const Value save = Saves::load();
        save["user"].set("coins", 0);
        Saves::save(save);
    }

private:
    bool _hasFailed = false;
};

} // namespace game
