// A step of each kind of the levels' tutorial.

#include "level/screen/ScreenGame.h"
#include "showroom/OpenLevel.h"
#include "showroom/Pupil.h"
#include "showroom/Sample.h"
#include "tutorials/HelperTL.h"

namespace game {
namespace {

/// After the pupil has done so many things in it.
Sample lesson(std::string state, int level, int actions) {
    const auto open = [level, actions] {
        Showroom::changeUser({{"mirel_level", level}});
        HelperTL::install();
        ScreenGame& screen = Showroom::openLevel(level);
        for (int done = 0; done < actions; ++done)
            Pupil::act();
        Pupil::awaitStep();
        return screen.find("TutorialOverlay");
    };
    return {.state = std::move(state), .screen = "Lesson", .open = open, .close = Showroom::closeLevel};
}

} // namespace

Samples lessonSamples() {
    return {
        lesson("swap", 1001, 0),           lesson("tell goals", 1001, 1),
        lesson("tell pieces", 1002, 1),    lesson("tell combinations", 1003, 0),
        lesson("booster button", 1005, 0), lesson("booster cell", 1005, 1),
        lesson("booster apply", 1005, 2),  lesson("aim", 1012, 1),
        lesson("boss weapons", 1015, 0),   lesson("tell boss", 1015, 1),
        lesson("tell clock", 1009, 0),     lesson("tell cells", 1011, 0),
    };
}

} // namespace game
