#pragma once

#include "engine/services/Games.h"
#include "engine/time/Promise.h"
#include "social/IGameService.h"

#include <optional>
#include <string>

namespace game {

/// The platform's game service: who the player is there, the leaderboard and the achievements.
class GameService : public IGameService {
public:
    static constexpr double SIGN_IN_TIMEOUT = 10'000;

    static GameService& instance();

    /// Resolves with the player's id. It is rejected with the service's reason, or with Reason::TIMEOUT; a sign-in that
    /// succeeds after that still counts. From the first call on this is `OxaSocApi::gameService()`.
    Promise<std::string> signIn();
    bool isSignedIn() const { return _player.has_value(); }

    std::string uid() const override { return _player ? _player->id : ""; }
    std::string name() const override { return _player ? _player->name : ""; }
    std::string photo() const override { return _player ? _player->photo : ""; }

    // Both do nothing unless the player is signed in.
    /// To the board that the setting "leaderboard" names.
    void submitScore(double score);
    void unlockAchievement(const std::string& id) override;

private:
    std::optional<Games::Player> _player;
    std::optional<Promise<std::string>> _signIn; ///< the latest attempt
};

} // namespace game
