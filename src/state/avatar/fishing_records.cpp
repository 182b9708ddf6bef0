#include "state/avatar/fishing_records.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace FishingRecords {
Ref<Blueprint::FishingGrade> MyGrade() {
    return Row<Blueprint::FishingGrade>(DataManager::Instance().MyAvatar->GetFishingGrade());
}

Ref<Blueprint::FishGrade> FindFishGrade(int32_t refId, int grade) {
    return FindRow<Blueprint::FishGrade>([=](auto& row) { return row.FishID == refId && row.Grade == grade; });
}

float CoinsPerHour(int32_t refId, int grade) {
    auto row = FindFishGrade(refId, grade);
    return row ? row->CoinPerTime * 60 : 0;
}

Ref<Orvo::FishKeepnet> FirstFishInKeepnet() {
    auto keepnet = DataManager::Instance().MyAvatar->Keepnet;
    return keepnet.empty() ? nullptr : keepnet[0];
}

Ref<Orvo::FishBookItem> BookItemOf(int32_t refId) {
    auto items = DataManager::Instance().MyAvatar->FishGuidebook->FishBookItemList;
    return FindBy(items, &Orvo::FishBookItem::FishRef, refId);
}

bool IsRewardCollectable(Ref<Orvo::FishBookItem> item, int grade) {
    return item && item->SizeOf(grade) != 0 && !item->IsRewarded(grade);
}

bool HasCollectableReward(Ref<Orvo::FishBookItem> item) {
    for (int grade = 1; grade <= Grades; ++grade)
        if (IsRewardCollectable(item, grade)) return true;
    return false;
}
}
