#include "engine/formats/Xml.h"

#include "engine/formats/FormatError.h"

#include <gtest/gtest.h>

using namespace eng;

TEST(Xml, ReadsElementsAttributesAndText) {
    const XmlNode root = parseXml("\xEF\xBB\xBF<?xml version='1.0'?>\n<!-- head -->\n<shop b='&lt;&#x44F;' a='2.5'>\n"
                                  "  <item id='1'> Tom &amp; <!-- no --><![CDATA[<Jerry>]]> </item><item id='2'/>\n"
                                  "</shop>\n");
    EXPECT_EQ(root.name(), "shop");
    EXPECT_EQ(root.attributes()[0].name, "b");
    EXPECT_EQ(root.attr("b"), "<я");
    EXPECT_EQ(root.numberAttr("a"), 2.5);
    EXPECT_EQ(root.numberAttr("b", 7), 7);
    EXPECT_FALSE(root.hasAttr("c"));
    EXPECT_EQ(root.children().size(), 2u);
    EXPECT_EQ(root.child("item")->text(), "Tom & <Jerry>");
    EXPECT_EQ(root.child("none"), nullptr);
}

TEST(Xml, RefusesWhatIsMalformedOrDeclaresAType) {
    for (const char* document : {"", "words", "<a>", "<a></b>", "<a b=1/>", "<a b='1' b='2'/>", "<a/><b/>", "<a/>tail",
                                 "<!DOCTYPE a [<!ENTITY e 'x'>]><a>&e;</a>"})
        EXPECT_THROW(parseXml(document), FormatError) << document;

    std::string opening;
    std::string closing;
    for (int depth = 0; depth < 100000; ++depth) {
        opening += "<a>";
        closing += "</a>";
    }
    EXPECT_THROW(parseXml(opening + closing), FormatError);
}
