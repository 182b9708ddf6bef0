/*
 * Applies lists of changes to the clothes and collections in the player's data. Clothes go to
 * DataHelper one change at a time, in list order. Collections take their rewarded refs through
 * MarkAsRewarded, and then an "updated at" time is set to notify listeners.
 */
#include "jobs/changes/wardrobe_jobs.h"
#include "core/jobs/change_job.h"
#include "engine/time/local_clock.h"
#include "jobs/changes/storage_counts.h"
#include "protocol/change_list.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include <algorithm>

namespace Jobs {
Routine ApplyClothBagItems(List<Ref<Orvo::ClothBagChangeBase>> changes) {
    for (auto& change : OrEmpty(changes)) DataHelper::ChangeClothBag(DataManager::Instance().MyAvatar, change);
    // Nothing is awaited here; co_return is what makes this function a coroutine.
    co_return;
}
CHANGE_JOB(ClothBagChangeBase, ApplyClothBagItems)

Routine ApplyClothCabinetItems(List<Ref<Orvo::ClothCabinetChangeBase>> changes) {
    auto me = DataManager::Instance().MyAvatar;
    if (!me) co_return;
    for (auto& change : OrEmpty(changes)) DataHelper::ChangeClothCabinet(me, change);
}
CHANGE_JOB(ClothCabinetChangeBase, ApplyClothCabinetItems)

template<class Collection> static void MarkAsRewarded(Ref<Collection>& collection, int32_t collectionRef) {
    // The parameter is a reference to the player's own field, so a collection created here is kept
    // in the player's data.
    collection = OrNew(collection);
    collection->RewardedList = OrEmpty(collection->RewardedList);
    // Applying the same reward twice leaves one entry: with [3, 5], ref 5 changes nothing and ref
    // 8 gives [3, 5, 8].
    if (!std::ranges::count(collection->RewardedList, collectionRef)) collection->RewardedList.push_back(collectionRef);
}

Routine ApplyClothCollectionChange(List<Ref<Orvo::ClothCollectionChangeBase>> changes) {
    if (!changes) co_return;
    auto me = DataManager::Instance().MyAvatar;
    for (auto& rewarded : ChangesOfKind(changes, &Orvo::ClothCollectionChangeBase::ClothCollectionChangeRewarded))
        MarkAsRewarded(me->ClothCollection, rewarded->CollectionRef);
    // Set once after the loop, so listeners find the whole list applied. It is also set if the
    // list held no reward.
    me->ClothCollectionUpdatedAt.SetAndNotify(LocalClock::Now());
}
CHANGE_JOB(ClothCollectionChangeBase, ApplyClothCollectionChange)

Routine ApplyFurnitureCollectionChange(List<Ref<Orvo::FurnitureCollectionChangeBase>> changes) {
    if (!changes) co_return;
    auto me = DataManager::Instance().MyAvatar;
    for (auto& rewarded :
        ChangesOfKind(changes, &Orvo::FurnitureCollectionChangeBase::FurnitureCollectionChangeRewarded))
        MarkAsRewarded(me->FurnitureCollection, rewarded->CollectionRef);
    me->FurnitureCollectionUpdatedAt.SetAndNotify(LocalClock::Now());
}
CHANGE_JOB(FurnitureCollectionChangeBase, ApplyFurnitureCollectionChange)
}
