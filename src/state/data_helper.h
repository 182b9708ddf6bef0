#pragma once
#include "protocol/names.h"

class StorageStuffData;

// Queries about the player's data that are used in several places. This namespace also has functions in other headers,
// such as tables/skip_prices.h, social/chat_filter.h, town/npc_town.h and changes/change_deltas.h.
namespace DataHelper {
// These two convert a player's ID to the string that players see and type, and back. No two characters in it look
// alike.
std::string ChangeLongToBase32(int64_t value);
int64_t ChangeBase32ToLong(std::string_view text); // -1: not a valid ID

// Returns the name of an area of the current town. The first area has the town's own name, or one derived from its
// owner's name if the town has none. The others have the name from their table row.
std::string NameOfArea(int32_t townRefID);

int16_t CheckChatChannel(); // the channel chosen by the player; 0: none, or it no longer exists
void CheckNoticeData();     // in the player's own town, removes expired notices from the saved list of opened ones

Ref<StorageStuffData> GetStorage(Blueprint::StuffType type); // the silo if `type` is Silo, otherwise the barn
// Both return true if there is enough of the item in the silo alone, or in the barn alone. For a list, this must be so
// for every material, except those whose ItemRef is 0.
bool IsEnoughOrder(Ref<StorageStuffData> seedData, Ref<StorageStuffData> storageData, int32_t itemRefID, int32_t count);
bool IsEnoughOrder(
    Ref<StorageStuffData> seedData, Ref<StorageStuffData> storageData, List<Ref<Orvo::MaterialItem>> items);
// Returns true if using `count` seeds, on top of the reserved ones, would leave the player with none, and the crop
// isn't growing in their own town. If the player is in another town, doesn't check what is growing.
bool IsEmptyCropAfterSupply(int32_t stuffRefID, int32_t count, int32_t reservedCount);

// Both return null if there is no higher grade.
Ref<Blueprint::House> GetNextGradeHouse(int32_t grade);
Ref<Blueprint::Shop> GetNextGradeShop(Blueprint::ShopType type, int32_t grade);

// Returns the price of the next animal of this kind. It rises when the existing ones would fill one ranch, and again
// when they would fill two.
int32_t CalcCurrentLivestockPrice(Ref<Blueprint::Livestock> targetRef);
// Returns the coins that are in the aquarium now: `remainFishReward`, plus the earnings for each full minute since
// `fishRewardStartAt`, up to `coinLimit`.
int32_t CalcAquariumReward(
    int32_t remainFishReward, DateTime fishRewardStartAt, float fishRewardPerTime, int32_t coinLimit);
}
