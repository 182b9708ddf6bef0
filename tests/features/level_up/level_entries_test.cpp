/*
 * Fills the tables with rows around level 6 and checks which of them the level-up list for a given
 * level picks out, and with what amount.
 */
#include "features/level_up/level_entries.h"
#include "game_test.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "records.h"

class LevelEntriesTest : public GameTest {};

TEST_F(LevelEntriesTest, ALevelListsNewThingsAndRaisedLimits) {
    AddRow<Blueprint::Factory>(1, "'LevLimit1':6");
    AddRow<Blueprint::Factory>(2, "'LevLimit1':2,'LevLimit2':6");
    AddRow<Blueprint::Factory>(3, "'LevLimit1':2,'LevLimit2':7");
    AddRow<Blueprint::Ranch>(4, "'LevLimit1':6");
    AddRow<Blueprint::Farm>(5, "");
    AddRow<Blueprint::FarmQty>(3, "'Lv':3,'MaxQty':9");
    AddRow<Blueprint::FarmQty>(6, "'Lv':6,'MaxQty':12");
    AddRow<Blueprint::FarmQty>(9, "'Lv':9,'MaxQty':20");
    AddRow<Blueprint::Stuff>(7, "'LevLimit':6");
    AddRow<Blueprint::Artifact>(8, "'LevLimit':6");
    using enum TItemType;
    // Factory 2 qualifies through its second limit, while factory 3 has none at 6. The farm's
    // amount is the increase over the previous row: 12 - 9 = 3.
    EXPECT_EQ(LevelEntries::MakeNewItemSlots(6),
        (TItems{{Factory, 1, 0}, {Factory, 2, 1}, {Ranch, 4, 0}, {Farm, 5, 3}, {Stuff, 7, 0}, {Artifact, 8, 0}}));
    EXPECT_EQ(LevelEntries::MakeNewItemSlots(5), TItems());
}
