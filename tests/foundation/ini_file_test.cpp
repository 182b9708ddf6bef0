/*
 * Reads, changes and writes INI text and checks that damaged or very long input neither stops the
 * reader nor slows it down out of proportion. `ErrorOf` turns the exception into a text, empty if
 * there was none, so the content can be examined after a failure too.
 */
#include "foundation/files/ini_file.h"
#include "game_test.h"

namespace {
struct IniFileTest : GameTest {
    IniFile ini;

    std::string ErrorOf(std::string_view text) {
        try {
            ini.InitFormString(text);
        } catch (const std::exception& e) {
            return e.what();
        }
        return "";
    }
};

TEST_F(IniFileTest, KeepsSectionsKeysAndComments) {
    ini.InitFormString("# a\r\n k1 = some value \nk2=a=b\n=v\n[ b ]\nk1=1\n// c\n[a]\nk=\n");
    EXPECT_EQ(ini.Get("k1"), "some value");
    EXPECT_EQ(ini.Get("k2"), "a=b");
    EXPECT_EQ(ini.Get(""), "v");
    EXPECT_EQ(ini.GetDefault("a", "k", "def"), "");
    EXPECT_EQ(ini.GetDefault("a", "none", "def"), "def");
    // Spaces around keys and values are dropped, but those in a section's name stay. A comment is
    // kept with the entries after it and written before each of them here, until another comment
    // replaces it.
    EXPECT_EQ(ini.GetString(), "# a\nk1=some value\n# a\nk2=a=b\n# a\n=v\n[ b ]\n# a\nk1=1\n[a]\n// c\nk=\n");
    ini.Remove("k1");
    ini.ClearSection("a");
    EXPECT_FALSE(ini.Has("k1") || ini.Has("a", "k"));
}

TEST_F(IniFileTest, AnInvalidLineIsReportedAndTheOthersAreRead) {
    auto error = ErrorOf("k1=1\nk2=2\nwhat\n[open\nk3=3");
    EXPECT_TRUE(error.starts_with("initialize is error : 3 ")) << error;
    EXPECT_EQ(ini.GetString(), "k1=1\nk2=2\nk3=3\n");
}

TEST_F(IniFileTest, AHostileTextTakesTimeInProportionToItsLength) {
    EXPECT_EQ(ErrorOf(std::string(1 << 20, '[')), ErrorOf("["));
    // Storing the comment anew for each entry would take 100000 times 100000 characters.
    std::string many = "#" + std::string(100000, 'c') + "\n";
    for (int i = 0; i < 100000; ++i) many += std::to_string(i) + "=x\n";
    EXPECT_EQ(ErrorOf(many), "");
    EXPECT_EQ(ini.Get("99999"), "x");
    EXPECT_TRUE(ini.GetString() == many) << "the long comment is stored only once";
}

TEST_F(IniFileTest, SavedValuesAreReadBack) {
    std::string folder = Application::DataFolder() + "/new", path = folder + "/PlayerData";
    ini.InitFormFile(path);
    ini.Set("Name", "\u4E2D\u6587 = x");
    // Line breaks become spaces when this is saved. Otherwise the value would add a section and a
    // second "Name" to the file.
    ini.Set("Trick", "a\n[other]\nName=b");
    // A key without a value doesn't count as present, but it is saved and comes back with an empty
    // one.
    ini.Set("Bare", std::nullopt);
    EXPECT_FALSE(ini.Has("Bare"));
    ini.SaveToFile();
    IniFile again;
    again.InitFormFile(path);
    EXPECT_EQ(again.Get("Name"), "\u4E2D\u6587 = x");
    EXPECT_EQ(again.Get("Bare"), "");
    EXPECT_EQ(again.Get("Trick"), "a [other] Name=b") << "a value can't start another entry";
}
}
