#include "core/events/EventManager.h"

#include "core/events/EventBatch.h"
#include "core/events/GameEvent.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty;
using Bus = kit::EngineTest;

struct Listener : Object {
    void hear(GameEvent& event) { heard.push_back(event.type); }
    std::vector<std::string> heard;
};

TEST_F(Bus, ABatchSendsEachTypeOnceOnTheNextTurn) {
    const auto listener = make<Listener>();
    for (const char* type :
         {GameEvent::GAME_COINS_CHANGED, GameEvent::GAME_LIFE_CHANGED, GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED})
        EventManager::add(type, listener, &Listener::hear);
    const auto batch = make<EventBatch>();
    for (const char* type : {GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED, GameEvent::GAME_COINS_CHANGED,
                             GameEvent::GAME_LIFE_CHANGED, GameEvent::GAME_COINS_CHANGED})
        batch->queue(type);
    // A change made by a listener must not be lost with the batch that is being sent.
    EventManager::add(GameEvent::GAME_LIFE_CHANGED, batch,
                      [&] { batch->queue(GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED); });
    EXPECT_THAT(listener->heard, IsEmpty());
    step(0);
    EXPECT_THAT(listener->heard, ElementsAre("coinsChanged", "gameLifeChanged", "GAME_LIFE_RESTORE_TIME_CHANGED"));

    EventManager::remove(GameEvent::GAME_COINS_CHANGED, listener, &Listener::hear);
    EXPECT_TRUE(EventManager::dispatch(GameEvent(GameEvent::GAME_COINS_CHANGED)));
    EXPECT_EQ(listener->heard.size(), 3u);
}

TEST_F(Bus, ANamedCallbackIsReplacedAndMayRemoveItself) {
    std::vector<std::string> calls;
    EventManager::call("opened");
    EventManager::addCallback("opened", [&] { calls.push_back("first"); });
    EventManager::addCallback("opened", [&](const Value& arguments) {
        EventManager::removeCallback("opened");
        calls.push_back(arguments.toText());
    });
    EventManager::call("opened", 5, "coins");
    EventManager::call("opened");
    EXPECT_THAT(calls, ElementsAre(R"([5,"coins"])"));
}

} // namespace
} // namespace game
