#pragma once

#include "rules/LevelParams.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "widgets/dialog/FriendsDialog.h"
#include "widgets/level/StarRow.h"

namespace game {

/// Between the map and a level without a boss: its number, its goals, the stars won on it so far, and Play.
class PopupLevelStart : public DialogOf<LevelStartData, FriendsDialog> {
public:
    PopupLevelStart();

    std::string statName() const override { return "popup_level_start"; }

protected:
    // For the dialog of a mine, which differs in these steps.
    PopupLevelStart(Setup setup, Ways ways);
    /// `body` is the node "ElementsLevelStart".
    virtual void arrange(Sprite& body, const LevelParams& level);
    /// Play was tapped, and there is a life for it.
    virtual void startLevel(int level);
    static Ref<DisplayObject> iconOf(const VictoryParam& goal);

private:
    int levelId() override { return data().id; }
    void onData() override;
    void onConstructComplete() override;
    void onShowComplete() override;
    void onLoginChanged() override;
    void onClose() override;
    void play();
    void report(const std::string& action, const std::string& type, const std::string& name);

    Ref<LevelParams> _level;
    StarRow _stars;
};

} // namespace game
