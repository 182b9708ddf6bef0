// Things that the local service puts into a town must appear there.
#include "full_game_test.h"
#include "protocol/factory.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/tables/blueprint_storage.h"
#include "world/buildings/barn.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_manager.h"
#include "world/effects/cue_bird_nest.h"
#include "world/objects/model_holder.h"
#include "world/pickups/flower_manager.h"

namespace {
struct WildTownTest : FullGameTest {};

TEST_F(WildTownTest, ANewTownHasARabbitFlowersAndABirdOnABarnThatCanBeEnlarged) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    EXPECT_EQ(AnimalManager::Instance().Ctrls.size(), 1u) << "the others wait for their levels";
    EXPECT_EQ(FlowerManager::Instance().Ctrls.Count(), 3);

    auto barn = GameManager->Scene->BuildingGroup->GetInChildren<Barn>();
    barn->Get<ModelHolder>()->EnsureModelLoaded();
    auto stuff = DataManager::Instance().MyAvatar->Stuff;
    // The next grade follows from the grade of the warehouse that the player has now, and its row
    // names the three materials.
    auto next =
        BlueprintStorage::GetNextWarehouse(/*isSeed=*/false, Row<Blueprint::WareHouse>(stuff->WareHouseRef())->Grade);
    // Puts one material into the storage, short by the missing number. Materials from earlier
    // calls stay, so the calls build on each other. The total count is changed as well, to make
    // the barn look again.
    auto hasBirdWith = [&](Ref<Orvo::MaterialItem> material, int missing) {
        auto item = stuff->Items[material->ItemRef] = New<StorageStuffItemData>();
        item->SetCount(material->Count - missing);
        stuff->SetTotalCount(stuff->TotalCount() + 1);
        Play(0.5f);
        return barn->Get<CueBirdNest>()->HasBird();
    };
    EXPECT_FALSE(hasBirdWith(next->Material1, /*missing=*/0));
    EXPECT_FALSE(hasBirdWith(next->Material2, /*missing=*/0));
    // Only now are all three materials complete.
    EXPECT_TRUE(hasBirdWith(next->Material3, /*missing=*/0));
    // Replaces the second material by one piece too few, and the bird has to leave again.
    EXPECT_FALSE(hasBirdWith(next->Material2, /*missing=*/1));
}
}
