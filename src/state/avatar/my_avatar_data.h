#pragma once
#include "state/avatar/avatar_data.h"
#include "state/avatar/storage_data.h"
#include <typeindex>

class CharacterBase;
class FactorySkillData;
class MailBoxData;
class NoticeMailBoxData;
class SocialMailBoxData;
// Fx...: what the HUD shows, which follows the real value when the reward's flight has arrived.
struct AvatarMoneyData final : Obj {
    int32_t Coin = 0, Heart = 0, Crystal = 0;
    Value<int> FxHeart, FxCoin, FxCrystal;
};

// The player's own avatar.
class MyAvatarData final : public AvatarData { // TODO the rest of the avatar
public:
    struct AssetAcquisition {          // things that the player has just got
        std::type_index blueprintType; // the table that refID is of
        int32_t refID, count, storageCount = 0;
    };
    explicit MyAvatarData(int64_t avatarID = 0);
    int ClothBagSpace = 100;
    Ref<MailBoxData> MailBox;
    Ref<SocialMailBoxData> SocialMailBox;
    Ref<NoticeMailBoxData> NoticeMailBox;
    Ref<StorageStuffData> Stuff = New<StorageStuffData>(), Seed = New<StorageStuffData>(); // the barn, the silo
    Ref<StorageFurnitureData> Furniture = New<StorageFurnitureData>();
    Ref<StorageTicketData> Ticket = New<StorageTicketData>();
    Ref<StorageArtifactData> Artifact = New<StorageArtifactData>();
    Ref<StorageSpecialtyData> Specialty = New<StorageSpecialtyData>();
    Ref<StorageFacilityData> Facility = New<StorageFacilityData>();
    std::vector<Ref<FactorySkillData>> FactorySkills;
    Ref<AvatarMoneyData> Money = New<AvatarMoneyData>();
    Ref<Orvo::FarmWaterBucketInfo> WaterBucket;
    Ref<Orvo::DailyMission> DailyMission;
    List<Ref<Orvo::ClothBag>> ClothBagList;
    List<Ref<Orvo::ClothCabinetItem>> ClothCabinetItemList;
    int32_t GetEquipmentCountInClothBag(int32_t equipmentRefID) const;
    int32_t GetEquipmentCountInClothCabinet(int32_t equipmentRefID) const;

    Orvo::LoginFreq LoginFreq = {}; // how often the player comes
    // TODO the pictures and the frames that an answer has unlocked
    void AddNewAvatarHead(Ref<Orvo::GlobalAchievement>) {}
    void AddNewAvatarHeadFrame(List<Ref<Orvo::HeadImageFrameChangeBase>>) {}
    bool IsEnableAddClothBag(int /*itemRef*/, int count) const { return count <= ClothBagSpace; }
    Ref<Orvo::FarmWaterBucketInfo> UpdateWaterBucket(); // refills by one bucket when it is time
};
