#pragma once

#include "kit/EngineTest.h"
#include "showroom/LogWatch.h"
#include "showroom/Showroom.h"
#include "ui/dialogs/DialogManager.h"

#include <string>
#include <string_view>
#include <vector>

namespace kit {

/// The fixture of a dialog's test: an open showroom, played by touches.
///
///     using LevelStart = kit::DialogTest;
///     TEST_F(LevelStart, SendsAPlayerWithoutLivesToBuySome) {
///         Showroom::changeUser({{"life", 0}});
///         show(Dialogs::PopupLevelStart({.id = 1007}));
///         EXPECT_EQ(text("tfLevel"), "Level 7");
///         click("BtnPlay");
///         settle();
///         EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
///     }
///
/// A path is names with "." between them, each at any depth below the one before, in the open dialog or else on the
/// stage. An error in the log, or a node that a view looks for in vain, fails the test unless it takes them.
class DialogTest : public EngineTest {
protected:
    /// With `open` false a derived fixture first scripts its services and servers, then calls openShowroom().
    explicit DialogTest(eng::Config config = {.backend = eng::Backend::Null}, bool open = true);
    ~DialogTest() override;
    void openShowroom(const eng::Value& configuration = {}, std::string_view language = "en");

    // Opening and waiting. Both throw when it does not come about.
    game::TesselBaseDialog& show(const game::DialogRequest& request);
    /// Until nothing loads or slides: a closed dialog is gone then, and the next one open.
    static void settle();
    /// Puts an empty dialog in that row of the table, for a test that only cares what it is asked for with.
    static void replaceByBlank(game::DialogId id);

    // Playing.
    /// Through a real touch; throws when none reaches the node. Time moves by two frames.
    static void click(std::string_view path);
    /// As the back key does.
    static void pressBack();

    // Looking.
    /// None when no dialog is open.
    static game::DialogId openDialog() { return game::DialogManager::currentDialogClass(); }
    /// The record of the open dialog; throws when it has none of that kind.
    template <class Fields>
    static game::DialogRecord<Fields>& openData() {
        return dynamic_cast<game::DialogRecord<Fields>&>(dataOfOpenDialog());
    }
    static eng::DisplayObject& nodeAt(std::string_view path);
    static std::string text(std::string_view path);
    static bool isSeen(std::string_view path);
    static bool canTouch(std::string_view path);
    /// All that can be read in the open dialog.
    static std::vector<std::string> texts();

    // The log.
    std::vector<std::string> takeErrors() { return _log->takeFaults(); }
    bool logged(std::string_view text) const { return _log->logged(text); }

private:
    static game::DialogData& dataOfOpenDialog();

    eng::Ref<game::LogWatch> _log = eng::make<game::LogWatch>();
};

} // namespace kit
