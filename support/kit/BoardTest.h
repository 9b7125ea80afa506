#pragma once

#include "core/log/Log.h"
#include "kit/EngineTest.h"
#include "kit/TextBoard.h"

namespace kit {

/// The fixture of a test that needs a board but no game.
class BoardTest : public EngineTest {
protected:
    BoardTest() {
        const auto note = [this](game::Printables words) { _complaints.push_back(game::joined(words)); };
        game::Log::setEnabled(false);
        game::Log::setWarnLog(note);
        game::Log::setErrorLog(note);
    }
    ~BoardTest() override {
        game::Log::setWarnLog({});
        game::Log::setErrorLog({});
        leave();
    }

    /// Takes the place of the board before.
    game::FruitField& build(std::string_view drawing, std::string_view extraJson = "{}") {
        leave();
        _field = boardOf(drawing, extraJson);
        return *_field;
    }
    void leave() { discard(_field); }

    /// How many of the game's warnings and errors so far hold that text.
    int complaints(std::string_view text) const {
        return static_cast<int>(std::count_if(_complaints.begin(), _complaints.end(), [text](const std::string& line) {
            return line.find(text) != std::string::npos;
        }));
    }

private:
    eng::Ref<game::FruitField> _field;
    std::vector<std::string> _complaints;
};

} // namespace kit
