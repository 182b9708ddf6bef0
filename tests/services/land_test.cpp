// The land that the service hands out must be building land on the client's map.
#include "protocol/farm.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "town_map_test.h"
#include "world/sites/field_slot.h"

namespace land_test {
using namespace Rules;

TEST_F(RuleTest, LandIsNotGivenTwiceAndComesWithItsSitesOpened) {
    AtHome([] {
        LandAllocator land;
        auto first = land.Take(8, 4, District::Orchard), behind = land.Take(3, 3, District::Orchard);
        // The second lot must differ from the first, although both come from the same district.
        EXPECT_EQ(Text(*first) + Text(*behind), "{X: -46, Y: 16}{X: -49, Y: 20}");
        auto plot = land.Take(2, 2, District::Fields), next = land.Take(2, 2, District::Fields);
        // Both plots are 2 wide, so a distance of 2 means that they touch.
        EXPECT_EQ(next->X - plot->X, 2) << "no path lies between plots";
        EXPECT_EQ(std::vector(MyTown().SiteList.begin(), MyTown().SiteList.end()), std::vector{1013});

        // This lot and the next use up the room for such a size. The third call must throw instead
        // of giving land twice.
        EXPECT_LT(land.Take(20, 15, District::Orchard)->Y, -30) << "behind the railroad";
        land.Take(20, 15);
        EXPECT_THROW(land.Take(20, 15), std::logic_error);
    });
}

class LandOnTheMap : public TownMapTest {};

TEST_F(LandOnTheMap, EveryLotIsBuildingLandAndNamesTheSitesThatLieOnIt) {
    // Relies on Park being the last district and on the values having no gaps.
    for (int district = 0; district <= int(District::Park); ++district)
        for (auto& lot : LandAllocator::LotsOf(District(district))) {
            const GridRect cells{lot.xMin, lot.xMax, lot.yMin, lot.yMax};
            SCOPED_TRACE(testing::Message() << "the lot from " << lot.xMin << ", " << lot.yMin);
            EXPECT_TRUE(grids.IsPlaceable(/*outdoor=*/true, cells));

            std::vector<int> sites;
            for (auto& marker : scene.FieldSlot->GetAllInChildren<::FieldSlot>()) {
                auto [x, y] = marker->GetGridPos();
                bool isSite = Row<Blueprint::FieldSlot>(marker->slotIndex)->Type == Blueprint::FieldSlotType::Site;
                // A site covers 8 by 8 cells around its marker, from 4 below to 3 above in each
                // direction. Touching the lot with a single cell is enough to count.
                if (isSite && cells.IsIntersect({x - 4, x + 3, y - 4, y + 3})) sites.push_back(marker->slotIndex);
            }
            // Compares the order too, so a lot must name its sites in the order of the markers in
            // the scene.
            EXPECT_EQ(sites, lot.sites);
        }
}
}
