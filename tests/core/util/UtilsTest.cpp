/*
 * Checks the small helpers with exact inputs and outputs, one group to a test. Where chance is
 * involved, a test either fixes the seed or draws so often that a missing value would be
 * practically impossible. The later tests also use the simulated disk, alerts and stage, and step
 * the clock to let callbacks and releases run.
 */
#include "core/util/Utils.h"

#include "core/time/Timestamp.h"
#include "core/util/ArrayUtil.h"
#include "core/util/Base64Fast.h"
#include "core/util/CRC32.h"
#include "core/util/CurrencyFormatter.h"
#include "core/util/FileUtil.h"
#include "core/util/GameUtils.h"
#include "core/util/NumberUtilities.h"
#include "core/util/OptionallyCall.h"
#include "core/util/Randomizer.h"
#include "core/util/ReqSource.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/services/Alerts.h"
#include "engine/services/Services.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre, testing::HasSubstr, testing::UnorderedElementsAre;
using Utilities = kit::EngineTest;

TEST_F(Utilities, ASeedGivesItsSequence) {
    const auto draws = [](int seed, int count, int min, int max) {
        Randomizer::init(seed);
        std::vector<int> numbers;
        while (std::ssize(numbers) < count)
            numbers.push_back(Randomizer::randomInt(min, max));
        return numbers;
    };
    // Sequences are pinned number by number, so a change to the formula shows up even if its
    // results still look random.
    EXPECT_THAT(draws(12345, 6, 0, 99), ElementsAre(5, 32, 59, 86, 13, 41));
    EXPECT_THAT(draws(10'000'000, 6, 1, 6), ElementsAre(1, 6, 6, 1, 1, 2));
    EXPECT_THAT(draws(9'999'999, 2, 0, 9), ElementsAre(0, 0));
    EXPECT_EQ(Randomizer::seed(), 1);
    // The sign is dropped and the remainder by ten million kept: 20'000'007 leaves 7.
    Randomizer::init(-20'000'007);
    EXPECT_EQ(Randomizer::seed(), 7);
}

TEST_F(Utilities, DrawsReachBothBoundsAndLoseNoItem) {
    std::set<double> ranged, stepped;
    for (int draw = 0; draw < 200; ++draw) {
        ranged.insert(Utils::randRange(-1, 1));
        // The bounds are given in reverse on purpose; the draw must still cover 1 to 2 in steps of
        // 0.5.
        stepped.insert(NumberUtilities::random(2, 1, 0.5));
    }
    EXPECT_THAT(ranged, ElementsAre(-1, 0, 1));
    EXPECT_THAT(stepped, ElementsAre(1, 1.5, 2));

    std::vector<int> list = {1, 2, 3, 4, 5};
    ArrayUtil::shuffle(list, 2);
    Utils::shuffleArray(list);
    std::vector<int> popped;
    // An empty list yields no item, which ends the loop. Comparing without order shows that the
    // two shuffles and the pops neither lost nor doubled anything.
    while (const auto item = Utils::arrayRandomPop(list))
        popped.push_back(*item);
    EXPECT_THAT(popped, UnorderedElementsAre(1, 2, 3, 4, 5));
}

TEST_F(Utilities, ExtendMergesShallowOrDeep) {
    // An empty Value is not the same as null: null overwrites the target's n, whereas the empty
    // one set for keep leaves the old value 1 alone.
    const Value source = parseJson(R"({"o":{"b":2},"l":[9],"new":[[1]],"n":null})").set("keep", Value());
    const auto target = [] { return parseJson(R"({"o":{"a":1},"l":[1,2],"n":1,"keep":1})"); };
    EXPECT_EQ(writeJson(Utils::extend(target(), {source})), R"({"o":{"b":2},"l":[9],"n":null,"keep":1,"new":[[1]]})");

    // Deep merging goes into lists by index, so [1,2] with [9] becomes [9,2], and the shallow
    // merge above replaces the list whole. Nested values that are new to the target are copied,
    // not shared with the source.
    const Value deep = Utils::extend(target(), {source}, Utils::Merge::Deep);
    EXPECT_EQ(writeJson(deep), R"({"o":{"a":1,"b":2},"l":[9,2],"n":null,"keep":1,"new":[[1]]})");
    EXPECT_FALSE(deep["new"][0].isSame(source["new"][0]));
    // A value that is the target itself is skipped, as it would make the object contain itself.
    EXPECT_FALSE(Utils::extend(deep, {Value::object({{"self", deep}})}).has("self"));
    // A null target becomes a new object, a list contributes its indexes as keys, and a plain
    // number adds nothing.
    EXPECT_EQ(writeJson(Utils::extend(nullptr, {Value::list({"x"}), 5})), R"({"0":"x"})");
}

TEST_F(Utilities, ReadsAQuery) {
    // The query starts after the last question mark, so x is not in the result. A repeated key
    // keeps its first place but takes the last value, and a part is split at its first equals
    // sign, which leaves f=g whole.
    EXPECT_EQ(writeJson(Utils::parseURLParams("http://h/?x=0?a=1&b=c+d%21&&flag&e=f=g&a=2")),
              R"({"a":"2","b":"c d!","flag":"","e":"f=g"})");
    EXPECT_EQ(writeJson(Utils::parseURLParams("")), "{}");
    // An escape cut short throws, so callers must be ready for it when the address comes from
    // outside.
    EXPECT_ANY_THROW(Utils::parseURLParams("a=%2"));
}

TEST_F(Utilities, NumbersBecomeTexts) {
    // The earlier price is the present one divided by what the discount leaves: 100 / 0.8 = 125,
    // and 4.99 / 0.5 = 9.98, shown as 9.99. A positive discount changes nothing. In formatTime the
    // second argument limits the largest unit, and what lies above it is dropped, not carried:
    // 3725 seconds become 2:05 without the hour. Gb is the largest size unit, so 2e12 bytes stay
    // at 1862.65.
    const std::pair<std::string, const char*> cases[] = {
        {concat(Utils::createPreviousPrice(0.99, -0.5)), "1.99"},
        {concat(Utils::createPreviousPrice(4.99, -0.5)), "9.99"},
        {concat(Utils::createPreviousPrice(100, -0.2)), "125"},
        {concat(Utils::createPreviousPrice(0.5, 0.3)), "0.5"},
        {concat(Utils::createPreviousPrice(0.5, -0.5)), "0.9"},
        {concat(Utils::createPreviousPrice(0.35, -0.5)), "0.7"},
        {concat(Utils::createPreviousPrice(-3)), "0"},
        {Timestamp::formatTime(3725.9), "1:02:05"},
        {Timestamp::formatTime(360'000), "100:00:00"},
        {Timestamp::formatTime(3725, 1), "2:05"},
        {Timestamp::formatTime(3725, 0), "5"},
        {Utils::zeroPad(123, 2), "123"},
        {FileUtil::formatFileSize(1023), "1023.00 b"},
        {FileUtil::formatFileSize(1024), "1.00 Kb"},
        {FileUtil::formatFileSize(2e12), "1862.65 Gb"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
}

TEST_F(Utilities, CurrencySymbolsBecomeCodes) {
    // A symbol counts as a whole: R$ turns into BRL, not into R and USD, and the dollar sign in
    // US$ is left alone because letters stand before it. One text may hold several symbols, as the
    // pound and krona case shows.
    const std::pair<const char*, const char*> cases[] = {{"4,99\u00A0€", "4,99\u00A0EUR"},
                                                         {"R$ 4,99", "BRL 4,99"},
                                                         {"59 руб.", "59 RUB."},
                                                         {"$1.99", "USD1.99"},
                                                         {"US$2", "US$2"},
                                                         {"£1 kr", "GBP1 SEK"},
                                                         {"S/.3", "S/.3"},
                                                         {"", ""}};
    for (const auto& [price, converted] : cases)
        EXPECT_EQ(CurrencyFormatter::replaceSymbolToISO4217(price), converted);
}

TEST_F(Utilities, CodecsStayInsideTheirInput) {
    // The second argument is the offset and the third the length. Both are held within the text: a
    // length of 99 is cut to the three letters there are, and an offset past the end gives 0.
    EXPECT_EQ(CRC32::checkSum("xyz123456789", 3), 3421780262u);
    EXPECT_EQ(CRC32::checkSum("xabcx", 1, 3), 891568578u);
    EXPECT_EQ(CRC32::checkSum("abc", 0, 99), 891568578u);
    EXPECT_EQ(CRC32::checkSum("abc", 12), 0u);
    // Missing padding is accepted. Decoding stops at the space, and the two characters before it
    // hold just one full byte.
    EXPECT_EQ(Base64Fast::decodeToString("YWI"), "ab");
    EXPECT_EQ(Base64Fast::decodeToString("YW Jj"), "a");
    EXPECT_EQ(Base64Fast::decodeToString(Base64Fast::encodeString("зелье")), "зелье");
}

TEST_F(Utilities, ACallbackMayBeAbsentOrTakeLess) {
    EXPECT_EQ(optionallyCall([](int first) { return first; }, 1, "two", 3.0), 1);
    EXPECT_EQ(optionallyCall([] { return 7; }, 1), 7);
    // An absent callback with a result gives an empty optional, so callers can tell it from a
    // returned value.
    EXPECT_EQ(optionallyCall(std::function<int(int)>(), 1), std::nullopt);
    optionallyCall(std::function<void()>(), 1);
}

TEST_F(Utilities, ASourceTagIsReadOnce) {
    ReqSource::setRqSrc(ReqSource::FRIEND_ROW_GIFT);
    // The second tag replaces the first without queueing. Reading a tag clears it, and request and
    // post tags do not affect each other.
    ReqSource::setRqSrc(ReqSource::NO_LIVES_ASK);
    ReqSource::setPostSrc("win");
    EXPECT_EQ(ReqSource::getRqSrc(), ReqSource::NO_LIVES_ASK);
    EXPECT_EQ(ReqSource::getRqSrc(), std::nullopt);
    EXPECT_EQ(ReqSource::getPostSrc(), "win");
    EXPECT_EQ(ReqSource::getPostSrc(), std::nullopt);
}

TEST_F(Utilities, ADownloadNeedsItsSizeAndTheReserve) {
    constexpr int MB = 1 << 20;
    int refreshes = 0;
    files().setFreeBytes(40 * MB);
    EXPECT_TRUE(GameUtils::isAvailableStorageSpace(10 * MB, {}));
    files().setFreeBytes(35 * MB);
    // The message names 40 Mb, the 10 of the download plus a reserve of 30, so 35 free are too few
    // although the download alone would fit.
    EXPECT_FALSE(GameUtils::isAvailableStorageSpace(10 * MB, [&] { ++refreshes; }));
    ASSERT_TRUE(alerts().shown());
    EXPECT_THAT(alerts().shown()->text, HasSubstr("at least 40.00 Mb of"));
    alerts().press();
    step(0);
    EXPECT_EQ(refreshes, 1);

    services().setFact("language", "ru_RU");
    // The announced size of 40 MB decides, not the ten bytes passed. A refusal writes no file and
    // leaves the completion callback uncalled; closing the alert runs the other one.
    EXPECT_FALSE(FileUtil::writeFile(
        "pack", Bytes(10), 40 * MB, [](bool) { FAIL(); }, [&] { ++refreshes; }));
    ASSERT_TRUE(alerts().shown());
    EXPECT_THAT(alerts().shown()->text, HasSubstr("нужно еще 40.00 Mb памяти"));
    alerts().press();
    step(0);
    EXPECT_EQ(refreshes, 2);
    EXPECT_FALSE(files().exists("pack"));
}

TEST_F(Utilities, TheTouchBlockerCoversTheStageUntilItsOwnRelease) {
    const auto blocked = [] { return stage().targetAt({1000, 1900}) != &stage(); };
    GameUtils::deactivateGlobalTouch(100);
    // The first block is lifted early, so its 100 ms timer must not release the second block,
    // which has to hold for its full 500 ms.
    GameUtils::activateGlobalTouch();
    EXPECT_FALSE(blocked());
    GameUtils::deactivateGlobalTouch(500);
    step(499);
    EXPECT_TRUE(blocked());
    step(1);
    EXPECT_FALSE(blocked());
}

} // namespace
} // namespace game
