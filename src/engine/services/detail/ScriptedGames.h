#pragma once

#include "engine/services/Games.h"
#include "engine/services/detail/ServiceScript.h"

namespace eng {

/// The score boards of a desktop. The log of calls is all that becomes of a score or an achievement, so one that comes
/// before the sign-in is not in it.
class ScriptedGames : public Games {
public:
    explicit ScriptedGames(ServiceScript& script) : _script(script) {}

    Promise<Player> signIn() override {
        return _script.ask("games.signIn", {}, ServiceScript::UNSUPPORTED, [this](const Value& ok) {
            _signedIn = true;
            return Player{ok["id"].toText(), ok["name"].toText(), ok["photo"].toText()};
        });
    }

    void submitScore(const std::string& board, double score) override {
        if (_signedIn)
            _script.tell("games.submitScore", {board, score});
    }

    void unlock(const std::string& achievement) override {
        if (_signedIn)
            _script.tell("games.unlock", {achievement});
    }

private:
    ServiceScript& _script;
    bool _signedIn = false;
};

} // namespace eng
