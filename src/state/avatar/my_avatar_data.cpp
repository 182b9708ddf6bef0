#include "state/avatar/my_avatar_data.h"
#include "core/game/server_clock.h"
#include "protocol/farm.h"
#include "protocol/outfit.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"

MyAvatarData::MyAvatarData(int64_t avatarID)
    : AvatarData(avatarID), MailBox(New<MailBoxData>(nullptr)), SocialMailBox(New<SocialMailBoxData>(nullptr)),
      NoticeMailBox(New<NoticeMailBoxData>(nullptr)) {}

template<class Item> static Ref<Item> FindEquipment(List<Ref<Item>> items, int32_t equipmentRefID) {
    for (size_t i = 0; i < Count(items); ++i)
        if (items[i]->EquipmentRef == equipmentRefID) return items[i];
    return nullptr;
}

int32_t MyAvatarData::GetEquipmentCountInClothBag(int32_t equipmentRefID) const {
    for (size_t i = 0; i < Count(ClothBagList); ++i)
        if (auto item = FindEquipment(ClothBagList[i]->ItemList, equipmentRefID)) return item->ItemCount;
    return 0;
}

int32_t MyAvatarData::GetEquipmentCountInClothCabinet(int32_t equipmentRefID) const {
    auto item = FindEquipment(ClothCabinetItemList, equipmentRefID);
    return item ? item->ItemCount : 0;
}

Ref<Orvo::FarmWaterBucketInfo> MyAvatarData::UpdateWaterBucket() {
    auto& rules = *BlueprintStorage::Const;
    auto refilledAt = WaterBucket->FarmWaterBucketLastUpdateAt + rules.WaterCoolTimeMin;
    if (refilledAt <= ServerClock->Now() && WaterBucket->FarmWaterBucketCount < rules.MaxWaterCount) {
        ++WaterBucket->FarmWaterBucketCount;
        WaterBucket->FarmWaterBucketLastUpdateAt = refilledAt;
    }
    return WaterBucket;
}
