#include "state/my_avatar_data.h"
#include "characters/character_base.h"
#include "net/network_manager.h"
#include "protocol/farm.h"
#include "state/blueprint_storage.h"
#include "state/mail_boxes.h"

MyAvatarData::MyAvatarData()
    : MailBox(New<MailBoxData>(nullptr)), SocialMailBox(New<SocialMailBoxData>(nullptr)),
      NoticeMailBox(New<NoticeMailBoxData>(nullptr)) {}

void MyAvatarData::SavePosition(Ptr<CharacterBase> character, InstanceID interiorID) {
    Position.interiorID = interiorID;
    Position.x = character->currentPosition.x;
    Position.y = character->currentPosition.y;
    Position.height = character->currentHeight;
    Position.angle = character->currentAngle;
}

Ref<Orvo::FarmWaterBucketInfo> MyAvatarData::UpdateWaterBucket() {
    auto& rules = *BlueprintStorage::Const;
    auto refilledAt = WaterBucket->FarmWaterBucketLastUpdateAt + rules.WaterCoolTimeMin;
    if (refilledAt <= NetworkManager::Instance().Now() && WaterBucket->FarmWaterBucketCount < rules.MaxWaterCount) {
        ++WaterBucket->FarmWaterBucketCount;
        WaterBucket->FarmWaterBucketLastUpdateAt = refilledAt;
    }
    return WaterBucket;
}
