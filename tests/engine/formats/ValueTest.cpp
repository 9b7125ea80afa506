#include "engine/formats/Value.h"

#include "engine/formats/Json.h"

#include <gmock/gmock.h>

using namespace eng;
using testing::ElementsAre;

TEST(Value, CopiesShareListsAndObjectsUntilCopiedDeeply) {
    const Value level = Value::object({{"goals", Value::list({"red"})}});
    const Value shared = level;
    const Value apart = level.copy();
    level["goals"].push("blue");

    EXPECT_EQ(shared["goals"], Value::list({"red", "blue"}));
    EXPECT_EQ(apart["goals"], Value::list({"red"}));
    EXPECT_TRUE(shared.isSame(level));
    EXPECT_FALSE(apart.isSame(level));
}

TEST(Value, KeysKeepTheirOrderAndAreFoundAtAnySize) {
    for (const int count : {3, 12, 13, 14, 500}) {
        Value object = Value::object();
        std::vector<std::string> keys;
        for (int i = count; i > 0; --i)
            object.set(keys.emplace_back(std::to_string(i)), i);
        object.set(keys[0], count);
        EXPECT_TRUE(object.remove(keys[1]));
        EXPECT_FALSE(object.has(keys[1]));
        keys.erase(keys.begin() + 1);

        EXPECT_EQ(object.keys(), keys);
        for (const std::string& key : keys)
            EXPECT_EQ(object.copy()[key].toText(), key);
        object.clear();
        EXPECT_FALSE(object.has(keys[0]));
    }
}

TEST(Value, ListsGrowByASoundIndexOnly) {
    Value list = Value::list({1, 2});
    list.insert(1, 9);
    list.insert(77, 3);
    list.set(5, 6);
    list.set(size_t(-1), 7);
    EXPECT_FALSE(list.removeAt(6));
    EXPECT_TRUE(list.removeAt(0));
    EXPECT_EQ(list, Value::list({9, 2, 3, Value(), 6}));
    Value(5).set(0, 1);
    Value::object().push(1);
}

TEST(Value, WhatIsNotThereIsUndefined) {
    const Value data = Value::object({{"none", nullptr}, {"list", Value::list({1})}});
    for (const Value& missing :
         {data["x"], data["x"]["y"][3], data[0], data["list"][1], data["list"][-1], Value(5)["x"]})
        EXPECT_TRUE(missing.isUndefined());
    EXPECT_TRUE(data.has("none"));
    EXPECT_EQ(data["none"].orElse(7), 7);
    EXPECT_THAT(data.items(), ElementsAre());
}

TEST(Value, Conversions) {
    const struct {
        Value value;
        double number;
        int whole;
        std::string text;
        bool truthy;
    } cases[] = {
        {{}, 0, 0, "", false},
        {nullptr, 0, 0, "", false},
        {true, 1, 1, "true", true},
        {-2.7, -2.7, -2, "-2.7", true},
        {1e12, 1e12, 2147483647, "1000000000000", true},
        {"", 0, 0, "", false},
        {"0", 0, 0, "0", true},
        {" 12.5 ", 12.5, 12, " 12.5 ", true},
        {"12 coins", 0, 0, "12 coins", true},
        {"0xFF", 255, 255, "0xFF", true},
        {Value::list(), 0, 0, "[]", true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::PrintToString(one.value));
        EXPECT_EQ(one.value.toNumber(), one.number);
        EXPECT_EQ(one.value.toInt(), one.whole);
        EXPECT_EQ(one.value.toText(), one.text);
        EXPECT_EQ(one.value.truthy(), one.truthy);
    }
    EXPECT_FALSE(Value(NAN).truthy());
    EXPECT_EQ(Value(NAN).toInt(), 0);
    EXPECT_EQ(Value(-1e300).toInt64(), -(int64_t{1} << 53));
}

TEST(Value, StrictAndLooseEquality) {
    EXPECT_EQ(parseJson(R"({"a":1,"b":[2]})"), parseJson(R"({"b":[2],"a":1})"));
    EXPECT_NE(parseJson(R"({"a":1,"b":[2]})"), parseJson(R"({"a":1,"b":[3]})"));
    EXPECT_NE(Value(100), Value("100"));
    EXPECT_TRUE(Value(100).looseEquals("100"));
    EXPECT_TRUE(Value().looseEquals(nullptr));
    EXPECT_FALSE(Value(0).looseEquals("none"));
    EXPECT_FALSE(Value(0).looseEquals(nullptr));
    EXPECT_FALSE(Value("1.0").looseEquals("1"));
}

TEST(Value, ALoopSurvivesItsListBeingDroppedOrShortened) {
    int sum = 0;
    for (const Value& item : parseJson(R"({"a":[1,2,3]})")["a"].items())
        sum += item.toInt();
    Value list = Value::list({10, 20, 30});
    for (const Value& item : list.items()) {
        sum += item.toInt();
        list.clear();
    }
    EXPECT_EQ(sum, 16);
}
