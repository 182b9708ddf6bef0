/*
 * Reads presets from short texts through ParseSettings and ReadPresets and checks the values and
 * the messages of errors. SamplePreset shows what a preset needs: fields with defaults and a Read
 * that lists them.
 */
#include "engine/assets/presets.h"
#include "engine/math/vec4.h"
#include "engine/object/cell_rows.h"
#include "game_test.h"

namespace {
struct SamplePreset {
    float light = 1;
    bool fog = false;
    Vec4 wind;
    CellRows cells;

    // The names of the fields are also the names of the settings in the text, so renaming a field
    // changes what files may contain.
    void Read(SettingsLine& line) { READ_SETTINGS(line, light, fog, wind, cells) }
};

std::vector<SamplePreset> SamplePresets(const std::string& text) {
    return ReadPresets<SamplePreset>(ParseSettings(text, "Sky.txt"));
}

TEST_F(GameTest, PresetsCanSpanSeveralLinesAndInheritFromOthers) {
    // An indented line continues the preset above it, *2 repeats a row, and a bare fog means true.
    // Storm gets its cells from Day by way of Rain.
    auto presets = SamplePresets("Day light=0.5 # a comment\n"
                                 "  wind=1,2,3,4 cells=##.,.##*2\n"
                                 "Rain like=Day light=0.25 fog\n"
                                 "Storm like=Rain wind=9\n");
    ASSERT_EQ(presets.size(), 3u);
    // Rain switches fog on in its own copy, so Day must not change.
    EXPECT_FALSE(presets[0].fog);
    EXPECT_EQ(presets[1].wind, (Vec4{1, 2, 3, 4}));
    EXPECT_EQ(presets[2].light, 0.25f);
    EXPECT_TRUE(presets[2].fog);
    auto& cells = presets[2].cells;
    EXPECT_EQ(cells.rows, (Texts{"##.", ".##", ".##"}));
    EXPECT_TRUE(cells.IsSet(0, 0) && cells.IsSet(2, 1));
    // Places outside of the rows count as not set.
    EXPECT_FALSE(cells.IsSet(2, 0) || cells.IsSet(3, 1) || cells.IsSet(0, -1));
}

TEST_F(GameTest, AnInvalidPresetIsReportedWithItsLine) {
    for (auto [line, error] : {
             std::pair{"Rain lihgt=2", "unknown setting lihgt"},
             {"Rain light=much", "light: expected number, found 'much'"},
             {"Rain like=Rain", "there is no preset Rain above it"},
             {"Rain cells=##,#", "cells: expected row as long as the first, found '#'"},
         })
        try {
            SamplePresets(std::string("Day\n") + line);
            ADD_FAILURE() << line;
        } catch (const std::runtime_error& e) {
            EXPECT_EQ(e.what(), std::string("Sky.txt:2: Rain: ") + error);
        }
}
}
