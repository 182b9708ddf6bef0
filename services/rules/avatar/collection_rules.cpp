// The rewards for complete sets of clothes and furniture. Pieces that the player no longer owns count, too.
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/outfit.h"
#include "services/rules/avatar/collections.h"
#include "services/rules/player.h"

namespace Rules {
// Checks everything before it changes anything, so a refused request adds no crystals and leaves
// the set open. The set's ID in `rewarded` is what prevents a second reward.
template<class Set> static void CollectSetReward(int setRef, List<int32_t> rewarded, List<int32_t> everOwned) {
    using enum FurnitureCollectionResult; // the results for clothes have the same names
    auto set = Need(Row<Set>(setRef), BadCollectionRef);
    Need(!std::ranges::count(rewarded, set->ID), AlreadyClosed);
    // PiecesOf leaves out empty slots, so a set that fills three of its twelve needs just those
    // three.
    for (int piece : PiecesOf(*set)) Need(std::ranges::count(everOwned, piece), NotCollectedAll);
    rewarded.push_back(set->ID);
    Earn(Crystal, set->RewardCrystal);
}

RULE(ClothCollectionRewardCollect) {
    auto& collection = Me().ClothCollection;
    // The collection may be null until the first request, and its RewardedList is needed below.
    if (!collection) collection = Make<ClothCollection>();
    CollectSetReward<Blueprint::ClothCollection>(
        req.CollectionRef, collection->RewardedList, Me().ClothRecord->ClothList);
    Tell(Make<ClothCollectionChangeRewarded>(req.CollectionRef));
}

RULE(FurnitureCollectionRewardCollect) {
    auto& collection = Me().FurnitureCollection;
    if (!collection) collection = Make<FurnitureCollection>();
    // Differs from clothes only in the row type and in the record that lists the pieces.
    CollectSetReward<Blueprint::FurnitureCollection>(
        req.CollectionRef, collection->RewardedList, Me().FurnitureRecord->FurnitureList);
    Tell(Make<FurnitureCollectionChangeRewarded>(req.CollectionRef));
}
}
