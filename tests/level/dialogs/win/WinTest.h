#pragma once

#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "kit/Reports.h"
#include "shell/LevelFollowUp.h"
#include "social/friends/FriendsManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

class WinTest : public kit::DialogTest {
protected:
    /// On Facebook, as "77". On that level Anna has 90, Bob 120, and Cleo 80.
    void logIn(int level) {
        facebook = kit::FakeNetwork::logIn(
            "77", {kit::person("1", "Anna"), kit::person("2", "Bob"), kit::person("3", "Cleo")});
        step(2000);
        Showroom::setOnline();
        FriendsManager::instance().setTopScoresByLevel(level, parseJson(R"([{"user_id": "1", "score": 90},
            {"user_id": "2", "score": 120}, {"user_id": "77", "score": 70}, {"user_id": "3", "score": 80}])"));
    }

    static void close() {
        click("BtnCloseViolet");
        settle();
    }

    /// Closes the open dialog, and all that come after it; answers with the names of those.
    static std::vector<std::string> followers() {
        std::vector<std::string> names;
        for (close(); openDialog(); settle()) {
            names.push_back(openDialog().toString());
            pressBack();
        }
        return names;
    }

    Ref<kit::FakeNetwork> facebook;
};

} // namespace game
