#pragma once

#include "ui/view/GUIView.h"

#include <functional>

namespace game {

/// One strip of clouds on Mirel's map. For a player who has won the world's last level it carries a sign that promises
/// more. It loads its own pack, and measures 0 × 0 until it is built.
class MirelWorldCloud : public GUIView {
public:
    /// `onSettled` comes when it is built, or when that has failed.
    explicit MirelWorldCloud(std::function<void()> onSettled = {});
    void dispose() override;

    /// Moves the sign.
    void updateComingSoon(int x);

protected:
    void made() override;
    void onConstructComplete() override;

private:
    void build();
    void showSignWhenDue();

    std::function<void()> _onSettled;
    DisplayObject* _sign = nullptr;
};

} // namespace game
