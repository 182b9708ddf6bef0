#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"
#include "state/peer_location.h"

class CharacterBase;
class MailBoxData;
class NoticeMailBoxData;
class SocialMailBoxData;
struct StorageStuffData final : Obj {
    int Capacity = 0, TotalCount = 0;
    bool CanInsertToStorage(int count) const { return count == 0 || count + TotalCount <= Capacity; }
};
// Fx...: what the HUD shows, which follows the real value when the reward's flight has arrived.
struct AvatarMoneyData final : Obj {
    Value<int> FxHeart, FxCoin, FxCrystal;
};
struct AvatarStatData final : Obj {
    float FxExp = 0;
    int FxMaxExp = 0;
};

// The player's own avatar.
struct MyAvatarData final : Obj { // TODO the rest of the avatar
    MyAvatarData();
    int64_t ID = 0, HomeTownID = 0;
    int Level = 1, RewardLevel = 1; // RewardLevel: the last one whose reward has been collected
    LocalPosition Position;         // in the town
    int FXLevel = 1, ClothBagSpace = 100;
    Ref<MailBoxData> MailBox;
    Ref<SocialMailBoxData> SocialMailBox;
    Ref<NoticeMailBoxData> NoticeMailBox;
    Ref<StorageStuffData> Stuff = New<StorageStuffData>(), Seed = New<StorageStuffData>(); // the barn, the silo
    Ref<AvatarMoneyData> Money = New<AvatarMoneyData>();
    Ref<AvatarStatData> Stat = New<AvatarStatData>();
    Ref<Orvo::FarmWaterBucketInfo> WaterBucket;

    void SavePosition(Ptr<CharacterBase> character, InstanceID interiorID);
    void AddNewAvatarHeadFrame(List<Ref<Orvo::HeadImageFrameChangeBase>>) {} // TODO
    bool IsEnableAddClothBag(int /*itemRef*/, int count) const { return count <= ClothBagSpace; }
    Ref<Orvo::FarmWaterBucketInfo> UpdateWaterBucket(); // refills by one bucket when it is time
};
