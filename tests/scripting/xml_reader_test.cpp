/*
 * Parses small documents, several of them malformed, and compares a dump of the tree with the
 * wanted text, then reads typed attributes from a root. Together the cases fix what the reader
 * tolerates: stray closing tags, empty tags and elements left open don't stop it.
 */
#include "scripting/behaviortree/xml_reader.h"
#include <gtest/gtest.h>

TEST(XMLReaderTest, ReadsElementsAttributesAndTexts) {
    // In the dump the number of `>` is the depth, attributes come in the order of their names, and
    // `&lt;` stays as written.
    const std::pair<const char*, const char*> cases[] = {
        {"<?xml version=\"1.0\"?><!-- note --><Dialog id=\"a\" priority=\"3\"><Say>Hi</Say></Dialog>",
            ">XML: Dialog\n>> Say [Hi] \n"},
        {"<A x=\"1\"/><B/>", ">XML: B\n"}, // the last one is the root
        {"<A><B/> more<C z=\"1\"   y=\"a&lt;b\">  two\n words </C></A>",
            ">XML: A\n>> B [] \n>> C [two\n words] <y: a&lt;b> <z: 1> \n"},
        {"<A><B><C></B>", ">XML: A\n>> B [] \n>>> C [] \n"}, // left open
        {"</A></B><><A></A></A><", ">XML: A\n"},
        {"no element", ">XML: \n"},
    };
    for (auto& [text, wanted] : cases) {
        XMLReader xml;
        xml.Parse(text);
        EXPECT_EQ(xml.ToString(), wanted) << text;
    }
}

TEST(XMLReaderTest, AttributesAreTypedWithDefaultsForMissingOnes) {
    XMLReader xml;
    xml.Parse("<A n=\" 7 \" bad=\"x\" yes=\"TRUE\" f=\"1.5\" x =\"nameless\">");
    auto& a = xml.GetRootNode();
    // Blanks around a number are ignored. The default replaces only a missing attribute; text that
    // is no number throws.
    EXPECT_EQ(a.GetAttributeAsInt("n", 5), 7);
    EXPECT_EQ(a.GetAttributeAsInt("none", 5), 5);
    EXPECT_THROW(a.GetAttributeAsInt("bad", 5), std::invalid_argument);
    EXPECT_TRUE(a.GetAttributeAsBool("yes"));
    EXPECT_EQ(a.GetAttributeAsFloat("f"), 1.5f);
    EXPECT_EQ(a.GetAttribute("none"), "");
    EXPECT_EQ(a.GetAttribute("none", "yes", "default"), "TRUE");
    EXPECT_EQ(a.GetAttribute("none", "neither", "default"), "default");
}
