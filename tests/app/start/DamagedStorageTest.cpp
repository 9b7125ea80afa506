/*
 * Damages the stored files of a device between runs and expects the next start to give a game
 * where a level can be won and an item bought. Each of the four days damages what the previous one
 * left, so the harm adds up. The test parameter seeds the random choices, and the story of each
 * day's damage is attached to its failures.
 */
#include "core/util/Printable.h"
#include "kit/Damage.h"
#include "kit/GameTest.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/Game.h"
#include "player/model/UserLevels.h"
#include "server/Connection.h"
#include "state/SharedManager.h"
#include "ui/root/Root3d.h"

#include <filesystem>
#include <fstream>

namespace game {
namespace {

namespace fs = std::filesystem;

/// Every store of the device, settings and saves alike.
class DamagedStorage : public kit::GameTest, public testing::WithParamInterface<int> {
protected:
    void play() {
        kit::launchGame(servers);
        kit::useBlankMap();
        ASSERT_TRUE(kit::stepToFirstScreen());
        step(1000);
    }

    /// Needs a run in which nothing was launched. Some files are cut off, the others hold what does not belong there.
    void damageStores() {
        const fs::path stores = folder() + "/storage/.stores/root";
        std::vector<fs::path> files;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(stores))
            if (entry.path().extension() == ".json")
                files.push_back(entry.path());
        ASSERT_FALSE(files.empty());
        // The order of a directory iterator is unspecified. Sorting ties the same random numbers
        // to the same files for a given seed.
        std::ranges::sort(files);
        for (const fs::path& file : files) {
            // About one file in five is cut in half. Its ".bak" goes too, so that no whole copy is
            // left beside it.
            if (_chance.next() < 0.2) {
                fs::remove(file.string() + ".bak");
                fs::resize_file(file, fs::file_size(file) / 2);
                continue;
            }
            const std::string name = fs::relative(file, stores).replace_extension();
            const Value fields = SharedManager::getSharedObjectData(name);
            for (int count = 0; count < 3; ++count)
                kit::damage(fields, _chance);
            // Cleared first, so that no field which the damage took away stays behind.
            SharedManager::clear(name);
            SharedManager::setSettings(name, fields);
            _story += concat("\n", name, " ", fields);
        }
    }

    // Empties the story, so the trace of a day shows that day's damage alone.
    std::string takeStory() { return std::exchange(_story, {}); }

private:
    RandomSource _chance{static_cast<std::uint64_t>(GetParam())};
    std::string _story;
};

TEST_P(DamagedStorage, StillGivesAGameThatCanBePlayed) {
    ASSERT_NO_FATAL_FAILURE(play());
    for (int day = 0; day < 4; ++day) {
        // Two restarts: the first ends the game so that nothing is launched during the damage, the
        // second lets play() begin in a fresh run.
        restart();
        ASSERT_NO_FATAL_FAILURE(damageStores());
        SCOPED_TRACE(takeStory());
        restart();
        ASSERT_NO_FATAL_FAILURE(play());
        EXPECT_TRUE(Root3d::instance().touchable());

        const int level = player().mirel_level();
        ASSERT_GT(level, LocationList::LEVELS_OFFSET);
        UserLevels::addLevelWin(level, 1000, 2);
        Connection::endGame(level, 1000, Game::END_GAME_WIN);
        EXPECT_EQ(player().mirel_level(), std::min(level + 1, LocationList::finalLevelMirelWorld()));
        const int coins = player().coins();
        EXPECT_TRUE(Connection::addPurchasedItem("sell_out"));
        // Damaged coins can be close to the largest int. Adding 100.0 makes the sum a double,
        // which toInt() then converts.
        EXPECT_EQ(player().coins(), Value(coins + 100.0).toInt());
    }
}

// The end of Range is exclusive, so the seeds are 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(Devices, DamagedStorage, testing::Range(1, 4));

} // namespace
} // namespace game
