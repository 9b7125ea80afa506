#include "device/GameService.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/Reason.h"
#include "engine/base/RunState.h"
#include "engine/services/Services.h"
#include "social/OxaSocApi.h"

namespace game {
namespace {

constexpr const char* DEFAULT_LEADERBOARD = "total_score";

} // namespace

GameService& GameService::instance() {
    return runState<GameService>();
}

Promise<std::string> GameService::signIn() {
    OxaSocApi::setGameService(this);
    if (_signIn && !_signIn->settled())
        return *_signIn;

    const DeferredTimeout<std::string> result(SIGN_IN_TIMEOUT, Reason::TIMEOUT);
    _signIn = result.promise();
    if (isSignedIn()) {
        result.resolve(uid());
        return *_signIn;
    }
    services().games().signIn().then(
        [this, result](const Games::Player& player) {
            Log::i("[GameService]", "Signed In");
            _player = player;
            result.resolve(player.id);
        },
        [result](const std::string& reason) {
            Log::i("[GameService]", "Not Signed In:", reason);
            result.reject(reason);
        },
        this);
    return *_signIn;
}

void GameService::submitScore(double score) {
    if (!isSignedIn())
        return;
    const std::string board = Config::getSetting("leaderboard", false).orElse(DEFAULT_LEADERBOARD).toText();
    services().games().submitScore(board, score);
}

void GameService::unlockAchievement(const std::string& id) {
    if (isSignedIn())
        services().games().unlock(id);
}

} // namespace game
