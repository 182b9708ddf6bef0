/*
 * Answers questions about the player's data by combining DataManager's models with rows of the
 * static tables. No result is cached, so each call reflects the state at that moment.
 * CheckNoticeData alone writes something back; the other functions only read. The two functions
 * that depend on time ask ServerClock.
 */
#include "state/data_helper.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/session/player_local_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include <algorithm>
#include <cmath>

static constexpr std::string_view digits = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

// Takes the lowest digit first and inserts each at the front. 40 is 1 * 32 + 8, which gives "3A".
std::string DataHelper::ChangeLongToBase32(int64_t value) {
    std::string text;
    // Unsigned, so that a negative value has valid remainders and the loop ends.
    uint64_t rest = uint64_t(value);
    // The body runs at least once, so 0 becomes "2" and not an empty string.
    do {
        text.insert(text.begin(), digits[rest % digits.size()]);
        rest /= digits.size();
    } while (rest);
    return text;
}

// The reverse of ChangeLongToBase32: "3A" gives 1, then 1 * 32 + 8 = 40. Lower case is accepted
// too.
int64_t DataHelper::ChangeBase32ToLong(std::string_view text) {
    uint64_t value = 0;
    // std::toupper is undefined for negative values, which a plain char could have.
    for (unsigned char c : text) {
        size_t digit = digits.find(char(std::toupper(c)));
        if (digit == digits.npos) return -1;
        value = value * digits.size() + digit;
    }
    return int64_t(value);
}

// An area without a table row is treated like the first one. Town must be set, and Resident too if
// the town has no name.
std::string DataHelper::NameOfArea(int32_t townRefID) {
    auto& data = DataManager::Instance();
    auto area = Row<Blueprint::Town>(townRefID);
    if (area && area->RequisiteTownID != 0) return L10N(area)->ExtName;
    std::string given = data.Town->Name;
    return given.empty() ? StringUtil::GetUIString("Town", data.Resident->Nickname) : given;
}

int16_t DataHelper::CheckChatChannel() {
    int channel = DataManager::Instance().Local->Get(PlayerLocalData::Key::ChatChannel, 0);
    return Row<Blueprint::ChatChannel>(channel) ? int16_t(channel) : int16_t(0);
}

void DataHelper::CheckNoticeData() {
    auto& data = DataManager::Instance();
    if (!data.IsInMyTown()) return;
    auto endTimes = data.Local->GetDictionary<int64_t, DateTime>(PlayerLocalData::Key::Notice_Mail_Data);
    // The comparison is strict, so a notice that ends exactly now is kept.
    std::erase_if(endTimes, [](auto& notice) { return notice.second < ServerClock->Now(); });
    data.Local->SetDictionary(PlayerLocalData::Key::Notice_Mail_Data, endTimes);
}

// Needs a logged-in player: MyAvatar is used without a null check.
Ref<StorageStuffData> DataHelper::GetStorage(Blueprint::StuffType type) {
    auto me = DataManager::Instance().MyAvatar;
    return type == Blueprint::StuffType::Silo ? me->Seed : me->Stuff;
}

// The two amounts aren't added up: with 3 in the silo and 3 in the barn, a count of 5 fails.
bool DataHelper::IsEnoughOrder(
    Ref<StorageStuffData> seedData, Ref<StorageStuffData> storageData, int32_t itemRefID, int32_t count) {
    return seedData->FindItemByRefID(itemRefID) >= count || storageData->FindItemByRefID(itemRefID) >= count;
}

// A null or empty list needs nothing, so it returns true.
bool DataHelper::IsEnoughOrder(
    Ref<StorageStuffData> seedData, Ref<StorageStuffData> storageData, List<Ref<Orvo::MaterialItem>> items) {
    return std::ranges::all_of(OrEmpty(items), [&](auto& item) {
        return item->ItemRef == 0 || IsEnoughOrder(seedData, storageData, item->ItemRef, item->Count);
    });
}

static bool IsFruitOfATree(int32_t stuffRefID) {
    return bool(FindRow<Blueprint::Tree>([=](auto& tree) { return tree.FruitID == stuffRefID; }));
}

// With 5 seeds in the silo and 2 reserved, only a count of 3 can return true. The cheap checks
// come first, and the plots are searched last.
bool DataHelper::IsEmptyCropAfterSupply(int32_t stuffRefID, int32_t count, int32_t reservedCount) {
    auto& data = DataManager::Instance();
    auto stuff = Row<Blueprint::Stuff>(stuffRefID);
    bool isSeed = stuff && stuff->Type == Blueprint::StuffType::Silo && Row<Blueprint::Crop>(stuffRefID);
    // A tree's fruit is excluded even if it has a crop row.
    if (!isSeed || IsFruitOfATree(stuffRefID)) return false;
    if (data.MyAvatar->Seed->FindItemByRefID(stuffRefID) - reservedCount != count) return false;
    auto isGrowingOn = [=](auto& plot) { return plot.second->HasCrop() && plot.second->CropRef->ID == stuffRefID; };
    return !data.IsInMyTown() || std::ranges::none_of(data.Farms, isGrowingOn); // in all areas of the town
}

// Looks for exactly the next grade, so a gap in the table also ends the upgrades.
Ref<Blueprint::House> DataHelper::GetNextGradeHouse(int32_t grade) {
    return FindRow<Blueprint::House>([=](auto& house) { return house.Grade == grade + 1; });
}

Ref<Blueprint::Shop> DataHelper::GetNextGradeShop(Blueprint::ShopType type, int32_t grade) {
    return FindRow<Blueprint::Shop>([=](auto& shop) { return shop.ShopType == type && shop.Grade == grade + 1; });
}

// If a ranch holds 6, animals 1 to 6 cost Price1, animals 7 to 12 Price2, and later ones Price3.
int32_t DataHelper::CalcCurrentLivestockPrice(Ref<Blueprint::Livestock> targetRef) {
    auto& data = DataManager::Instance();
    Ref<Blueprint::Ranch> home;
    for (auto& [no, ranch] : data.Ranches)
        if (ranch->RanchRef->Type == targetRef->Type) home = ranch->RanchRef;
    int owned = data.GetLivestockCount(targetRef->ID);
    // Without a ranch of this type there is no capacity to compare with, so the lowest price
    // applies.
    if (owned == 0 || !home || owned < home->MaxLivestockQty) return targetRef->Price1;
    return owned < 2 * home->MaxLivestockQty ? targetRef->Price2 : targetRef->Price3;
}

int32_t DataHelper::CalcAquariumReward(
    int32_t remainFishReward, DateTime fishRewardStartAt, float fishRewardPerTime, int32_t coinLimit) {
    // The integer division drops the minute in progress. A start time in the future counts as 0
    // minutes, so it can't reduce the reward.
    int64_t minutes = std::max<int64_t>((ServerClock->Now() - fishRewardStartAt).ticks / Minutes(1).ticks, 0);
    // Fractions of a coin are dropped: 7 minutes at 0.5 earn 3.
    double earned = std::trunc(float(minutes) * fishRewardPerTime);
    // The limit is applied while the sum is still a double, so a long absence can't overflow
    // int32_t.
    return int32_t(std::min<double>(remainFishReward + earned, coinLimit));
}
