// The checkers that are not part of the build. Those of skeletons, layouts, levels and configuration stop it instead.

#include "kit/Folders.h"

#include <cstdlib>
#include <gtest/gtest.h>

namespace {

int run(const std::string& script, const std::string& arguments = "") {
    return std::system(("python3 -B '" + kit::sourceFolder() + "/content/" + script + "' " + arguments).c_str());
}

TEST(Checkers, TheInventoryAgreesWithItself) {
    EXPECT_EQ(run("inventory/check.py"), 0);
}

TEST(Checkers, ThePictureListsAgreeWithTheirSources) {
    EXPECT_EQ(run("art/pictures.py", "check"), 0);
}

TEST(Checkers, TheTextsFitTheirTokens) {
    EXPECT_EQ(run("texts/check.py"), 0);
}

TEST(Checkers, TheLevelWorkshopPassesItsTests) {
    EXPECT_EQ(run("../tests/content/level_workshop_test.py"), 0);
}

} // namespace
