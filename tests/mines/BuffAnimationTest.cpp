#include "kit/DialogTest.h"
#include "mines/PopupBuffAnimation.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game {
namespace {

/// The packs of the building's dialog, without what it shows.
class Holder : public TesselBaseDialog {
public:
    Holder()
        : TesselBaseDialog({.pack = DialogPacks::SUNDRY, .node = "PopupBuffBuild", .someAssets = {"AnimBuffPopup"}}) {}
};

using BuffAnimation = kit::DialogTest;

TEST_F(BuffAnimation, RepeatsAtTwiceItsSizeInEveryOpeningOfItsDialog) {
    DialogManager::addRows({DialogRow::of<Holder>(Dialogs::PopupBuff)});
    for (int opening = 0; opening < 2; ++opening) {
        TesselBaseDialog& dialog = show(Dialogs::PopupBuff);
        int ends = 0;
        const auto animation = make<PopupBuffAnimation>(OnComplete([&] { ++ends; }, nullptr));
        dialog.add(animation);
        EXPECT_EQ(animation->at(0)->scale(), 2);
        ASSERT_TRUE(stepUntil([&] { return animation->repeat() == PopupBuffAnimation::PLAYS - 3; }, 60'000));
        animation->setRepeat(1);
        ASSERT_TRUE(stepUntil([&] { return animation->disposed(); }, 60'000));
        EXPECT_EQ(ends, 1);
        pressBack();
        settle();
    }
}

TEST_F(BuffAnimation, OutsideItsDialogItShowsNothingAndNeverCallsBack) {
    int ends = 0;
    const auto animation = make<PopupBuffAnimation>(OnComplete([&] { ++ends; }, nullptr));
    EXPECT_EQ(animation->count(), 0);
    step(5000);
    EXPECT_EQ(ends, 0);
    EXPECT_THAT(takeErrors(), testing::Not(testing::IsEmpty()));
}

} // namespace
} // namespace game
