#include "features/level_up/level_entries.h"
#include "game_test.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "records.h"

class LevelEntriesTest : public GameTest {};

TEST_F(LevelEntriesTest, ALevelListsWhatIsNewAndWhatThereIsMoreOf) {
    AddRow<Blueprint::Factory>(1, "'LevLimit1':6");
    AddRow<Blueprint::Factory>(2, "'LevLimit1':2,'LevLimit2':6");
    AddRow<Blueprint::Factory>(3, "'LevLimit1':2,'LevLimit2':7");
    AddRow<Blueprint::FactorySkin>(1, "'Factory':1,'Name':'Painted'");
    AddRow<Blueprint::FactorySkin>(2, "'Factory':1,'Name':'Mill','Default':true");
    AddRow<Blueprint::FactorySkin>(3, "'Factory':2,'Name':'Bakery','Default':true");
    AddRow<Blueprint::Ranch>(1, "'LevLimit1':6,'Exterior':'Coop'");
    AddRow<Blueprint::Farm>(1, "'Exterior':'Soil'");
    AddRow<Blueprint::FarmQty>(3, "'Lv':3,'MaxQty':9");
    AddRow<Blueprint::FarmQty>(6, "'Lv':6,'MaxQty':12");
    AddRow<Blueprint::FarmQty>(9, "'Lv':9,'MaxQty':20");
    AddRow<Blueprint::Stuff>(1, "'LevLimit':6,'Name':'Plum'");
    AddRow<Blueprint::Artifact>(1, "'LevLimit':6,'Exterior':'Bench'");
    auto listed = [](int level) {
        Texts all;
        for (auto& entry : LevelEntries::MakeNewItemSlots(level))
            all.push_back(entry.resourceName + std::to_string(entry.count));
        return all;
    };
    EXPECT_EQ(listed(6), (Texts{"Mill0", "Bakery1", "Coop0", "Soil3", "Plum0", "Bench0"}));
    EXPECT_EQ(listed(5), Texts());
}
