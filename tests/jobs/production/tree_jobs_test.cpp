/*
 * Applies batches of tree changes and checks both the data of the trees and the controllers shown
 * for them. The data keeps the trees of both areas, while TreeManager holds a controller just for
 * the tree in area 1, the one on screen.
 */
#include "core/jobs/job_helper.h"
#include "jobs/production/tree_jobs.h"
#include "protocol/factory.h"
#include "state/production/tree_data.h"
#include "state/town_test.h"
#include "world/production/trees/tree_manager.h"

class TreeJobsTest : public TownTest {
protected:
    TreeJobsTest() {
        AddRow<Blueprint::Stuff>(7);
        AddRow<Blueprint::Tree>(5, "'Area':{'Width':3,'Height':3},'FruitID':7,'Name':'AppleTree'");
    }
    static void Apply(const Texts& changes) {
        JobHelper::Run(Jobs::ApplyTreeChange(MakeRecords<Orvo::TreeChangeBase>(changes)));
    }
    static std::string Planting(int no, int area) {
        return "'TreeChangeAdd':{'NewTree':{'TreeRef':5,'Pos':{'X':1},'RemainCount':3,'TreeNo':" + std::to_string(no) +
               ",'TownRef':" + std::to_string(area) + "}}";
    }
};

TEST_F(TreeJobsTest, TreesOfAllAreasAreUpdatedButOnlyThoseOnScreenAreShown) {
    // Tree 3 is added and removed within one batch, so the changes must be applied in their order.
    Apply(
        {Planting(1, /*area=*/1), Planting(2, /*area=*/2), Planting(3, /*area=*/1), "'TreeChangeRemove':{'TreeNo':3}"});
    auto& shown = TreeManager::Instance().Ctrls;
    EXPECT_TRUE(shown.GetOrNull(1));
    // Tree 2 has no controller and tree 9 doesn't exist; neither may stop the batch.
    Apply({"'TreeChangeMove':{'TreeNo':2,'Pos':{'X':4,'Y':6}}", "'TreeChangeState':{'TreeNo':2,'State':'Dead'}",
        "'TreeChangeState':{'TreeNo':9}"});
    EXPECT_EQ(shown.Count(), 1);
    ASSERT_EQ(data.Trees.size(), 2u);
    EXPECT_EQ(At(data.Trees, 2)->GridPos, GridPos(4, 6));
    EXPECT_TRUE(At(data.Trees, 2)->IsWilted());
    EXPECT_EQ(At(data.Trees, 1)->RemainCount, 3);
}
