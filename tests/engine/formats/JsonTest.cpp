#include "engine/formats/Json.h"

#include "engine/formats/FormatError.h"

#include <gmock/gmock.h>

using namespace eng;
using namespace std::string_literals;

TEST(Json, DocumentsComeBackAsTheyWere) {
    const std::pair<std::string, std::string> cases[] = {
        {R"({"b":1,"a":2,"10":3})", R"({"b":1,"a":2,"10":3})"},
        {R"({"a":1, "b":{}, "a":[true,null]})", R"({"a":[true,null],"b":{}})"},
        {"\xEF\xBB\xBF [0.3, -0, 1E2, 5e-324, 1.7976931348623157e308] ", "[0.3,0,100,5e-324,1.7976931348623157e+308]"},
        {"[9007199254740993, 0.1000000000000000055511151231257827, 1e-999]", "[9007199254740992,0.1,0]"},
        {R"("\u0000\u001f\n\"\\\/ é \ud83d\ude00")", R"("\u0000\u001f\n\"\\/ é 😀")"},
    };
    for (const auto& [document, written] : cases)
        EXPECT_EQ(writeJson(parseJson(document)), written);
}

TEST(Json, MalformedDocumentsAreRefusedWithThePosition) {
    for (const std::string& document : {""s, "{"s, "[1,]"s, "{a:1}"s, "1 2"s, "1\0 2"s, "01"s, "NaN"s, "\"\xFF\""s,
                                        "\"\n\""s, R"("\ud83d")"s, R"("\ude00")"s, std::string(100000, '[')}) {
        EXPECT_THROW(parseJson(document), FormatError) << document.substr(0, 20);
        EXPECT_FALSE(tryParseJson(document));
    }
    EXPECT_THAT([] { parseJson("[1, 2, x]"); }, testing::ThrowsMessage<FormatError>(testing::HasSubstr("position 7")));
}

TEST(Json, WhateverIsWrittenCanBeReadAgain) {
    const Value deepest = parseJson(std::string(512, '[') + std::string(512, ']'));
    EXPECT_EQ(parseJson(writeJson(deepest)), deepest);
    EXPECT_THROW(writeJson(Value::list({deepest})), FormatError);
    EXPECT_THROW(parseJson("[" + writeJson(deepest) + "]"), FormatError);

    const Value odd = Value::object({{"gone", {}}, {"list", Value::list({{}, NAN, -INFINITY})}, {"cut", "a\xD0"}});
    EXPECT_EQ(writeJson(odd), "{\"list\":[null,null,null],\"cut\":\"a\uFFFD\"}");
}

TEST(Json, AFilterReplacesAndDropsAtAnyDepth) {
    const auto filter = [](const std::string& key, const Value& value) {
        return key == "secret" ? Value() : key == "1" ? Value("second") : value;
    };
    EXPECT_EQ(writeJson(parseJson(R"({"secret":1,"a":[{"secret":2},3]})"), filter), R"({"a":[{},"second"]})");
}
