/*
 * Creates the avatar's mail boxes and refills its water bucket on demand.
 */
#include "state/my_avatar_data.h"
#include "net/network_manager.h"
#include "protocol/farm.h"
#include "state/blueprint_storage.h"
#include "state/mail_boxes.h"

MyAvatarData::MyAvatarData(int64_t avatarID)
    : AvatarData(avatarID), MailBox(New<MailBoxData>(nullptr)), SocialMailBox(New<SocialMailBoxData>(nullptr)),
      NoticeMailBox(New<NoticeMailBoxData>(nullptr)) {}

Ref<Orvo::FarmWaterBucketInfo> MyAvatarData::UpdateWaterBucket() {
    auto& rules = *BlueprintStorage::Const;
    auto refilledAt = WaterBucket->FarmWaterBucketLastUpdateAt + rules.WaterCoolTimeMin;
    if (refilledAt <= NetworkManager::Instance().Now() && WaterBucket->FarmWaterBucketCount < rules.MaxWaterCount) {
        ++WaterBucket->FarmWaterBucketCount;
        // Moves on by one cool time, not to the current time, so extra time counts towards the
        // next bucket: 25 minutes at a cool time of 10 allow two calls to refill.
        WaterBucket->FarmWaterBucketLastUpdateAt = refilledAt;
    }
    return WaterBucket;
}
