#include "engine/display/Quad.h"
#include "kit/DialogTest.h"
#include "player/User.h"
#include "player/model/UserLevels.h"
#include "showroom/Inspection.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace {

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr DialogKey<> SOUND{"Sound"};

class PopupSound : public TesselBaseDialog {
public:
    PopupSound() : TesselBaseDialog({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupLevelExit"}) {}

private:
    void onConstructComplete() override {
        setToken("tfTitle", "exit_text");
        UIControlsFactory::createStatesButton(&node("BtnCloseViolet"), [this] { onCloseCallback(); });
        UIControlsFactory::createStatesButton(&node("BtnReplay"), [this] {
            DialogManager::showDialog(Dialogs::PopupBuyCoins({.dialog = request(), .needCoins = 5}));
            hide();
        });
        showNode("BtnExitPopup", false);
        TesselBaseDialog::onConstructComplete();
    }
};

class TheShowroom : public kit::DialogTest {
protected:
    TheShowroom() { DialogManager::addRows({DialogRow::of<PopupSound>(SOUND)}); }
};

TEST_F(TheShowroom, HasAPlayerAndIsPlayedByTouches) {
    EXPECT_EQ(std::tuple(player().mirel_level(), player().coins(), player().life()), std::tuple(1020, 100, 5));
    EXPECT_EQ(UserLevels::getLevelStars(1019), 2);
    Showroom::changeUser({{"life", 0}});
    EXPECT_FALSE(player().hasLives());

    replaceByBlank(Dialogs::PopupBuyCoins);
    show(SOUND);
    EXPECT_EQ(text("tfTitle"), LangManager::get("exit_text"));
    EXPECT_FALSE(isSeen("BtnExitPopup") || canTouch("BtnExitPopup"));
    click("BtnReplay");
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyCoins);
    EXPECT_EQ(openData<BuyCoinsData>().dialog.id, SOUND);
    pressBack();
    settle();
    EXPECT_FALSE(openDialog());
}

TEST_F(TheShowroom, FindsEachKindOfFault) {
    const std::pair<const char*, std::function<void(TesselBaseDialog&)>> cases[] = {
        {"txt: a token shows", [](auto& dialog) { dialog.setText("txt", "{a_token}"); }},
        {"is shrunk", [](auto& dialog) { dialog.setText("tfTitle", std::string(60, 'W')); }},
        {"is cut off", [](auto& dialog) { dialog.setText("tfTitle", std::string(60, 'W'))->setAutoScale(false); }},
        {"BtnExitPopup: it looks like a button", [](auto& dialog) { dialog.showNode("BtnExitPopup"); }},
        {"BtnCloseViolet: no touch reaches it", [](auto& dialog) { dialog.add(make<Quad>(1080, 900)); }},
        {"the picture Nowhere",
         [](auto& dialog) {
             for (const Value& view : dialog.assetManager()->getObject(DialogPacks::LEVEL_EXIT)["c"].items())
                 view["c"].push(Value::object({{"name", "Nowhere"}, {"cn", "layout::Picture"}}));
         }},
    };
    for (const auto& [fault, spoil] : cases) {
        TesselBaseDialog& dialog = show(SOUND);
        EXPECT_THAT(Inspection::faultsOf(dialog), testing::IsEmpty());
        spoil(dialog);
        EXPECT_THAT(Inspection::faultsOf(dialog), ElementsAre(HasSubstr(fault)));
        DialogManager::hideDialog(&dialog, true);
    }
}

} // namespace
