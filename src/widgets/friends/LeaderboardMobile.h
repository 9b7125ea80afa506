#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "social/friends/FriendData.h"

namespace game {

class TileList;

/// The strip of friends in a level's dialog: three tiles a page, with a dot for each page. It waits for the first
/// friend who plays, asks once for the level's top, and follows the news until it is disposed or leaves the stage.
class LeaderboardMobile : public Object {
public:
    /// The node `touchArea`, when there is one, tells how large the area is that takes swipes.
    LeaderboardMobile(Sprite& panel, int levelScore, int levelNumber, DisplayObject* touchArea);
    ~LeaderboardMobile() override;

    void onLeaderboardUpdate();
    /// No rows change nothing.
    void updateList(const std::vector<FriendData>& rows);

protected:
    void made() override;

private:
    void makeList();
    void askForTop();
    void makeDots();
    void showCurrentDot();

    Ref<Sprite> _panel;
    Ref<DisplayObject> _touchArea;
    Ref<TileList> _list;
    std::vector<Ref<DisplayObject>> _activeDots; ///< by page
    int _levelScore;
    int _levelNumber;
    bool _topWasAsked = false;
};

} // namespace game
