#pragma once
#include "protocol/names.h"

class StorageStuffData;

// Questions about the player's data that several places ask. More of them stand with their subjects:
// tables/skip_prices.h, tables/category_tabs.h, social/chat_filter.h, town/npc_town.h, and in changes/.
namespace DataHelper {
// Numbers of players as they are shown and typed, without the letters that look like others.
std::string ChangeLongToBase32(int64_t value);
int64_t ChangeBase32ToLong(std::string_view text); // -1: no such number

// Of an area of the town that the player is in: the first bears the town's own name, or its owner's, and each further one
// that of its row.
std::string NameOfArea(int32_t townRefID);

int16_t CheckChatChannel(); // the channel that the player has chosen; 0: none, or it is gone
void CheckNoticeData();     // in the player's own town: forgets the notices that have ended

Ref<StorageStuffData> GetStorage(Blueprint::StuffType type); // the player's silo for Silo, else the barn
// Whether the silo alone, or the barn alone, holds so many; of a list, for each material that names an item.
bool IsEnoughOrder(Ref<StorageStuffData> seedData, Ref<StorageStuffData> storageData, int32_t itemRefID, int32_t count);
bool IsEnoughOrder(
    Ref<StorageStuffData> seedData, Ref<StorageStuffData> storageData, List<Ref<Orvo::MaterialItem>> items);
// Whether using so many would leave the player without seeds of a crop that is not known to grow in the own town.
bool IsEmptyCropAfterSupply(int32_t stuffRefID, int32_t count, int32_t reservedCount);

// Null when there is no higher one.
Ref<Blueprint::House> GetNextGradeHouse(int32_t grade);
Ref<Blueprint::Shop> GetNextGradeShop(Blueprint::ShopType type, int32_t grade);

int32_t CalcCurrentLivestockPrice(Ref<Blueprint::Livestock> targetRef); // of one more; it rises with each full ranch
// The coins in the aquarium now: what was left, and so many for each whole minute since.
int32_t CalcAquariumReward(
    int32_t remainFishReward, DateTime fishRewardStartAt, float fishRewardPerTime, int32_t coinLimit);
}
