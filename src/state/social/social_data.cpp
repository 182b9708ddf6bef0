/*
 * Builds and refreshes the profiles in DataManager's SocialInfos. FindFresh picks the source: the
 * current town's owner is described from the town's data, and others come from the stored profiles
 * while these last. SetAvatarPreview fills a profile and starts its cache time.
 */
#include "state/social/social_data.h"
#include "core/game/server_clock.h"
#include "foundation/flags.h"
#include "protocol/avatar.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

static void DescribeResident(Orvo::AvatarPreview& preview, const ResidentData& resident) {
    preview.ShardName = resident.ShardName;
    preview.Gender = resident.Appearence->Gender;
    preview.LevelPoint = int16_t(resident.Level);
    preview.Outfit = resident.Appearence->GetAvatarOutfit();
    preview.GameFriendCount = resident.GameFriendCount;
    preview.FollowerCount = resident.FollowerCount;
    preview.Greeting = resident.Greeting;
    preview.Nickname = resident.Nickname;
    preview.PenaltyPoint = resident.PenaltyPoint;
    preview.FameRef = resident.FameRef;
    preview.GuildId = resident.GuildId;
    preview.GuildName = resident.GuildName;
    preview.GuildLv = resident.GuildLv;
    preview.Emblem = resident.Emblem;
    preview.Head = resident.Head;
}

// Updates what may have changed since the player's own profile was last fetched.
static void DescribeLocalPlayer(Orvo::AvatarPreview& preview) {
    auto& me = *DataManager::Instance().MyAvatar;
    preview.Nickname = me.Nickname;
    preview.Gender = me.Appearence->Gender;
    preview.Outfit = me.Appearence->GetAvatarOutfit();
    preview.LevelPoint = int16_t(me.Level);
}

// The town's owner is checked first, so even an unexpired stored profile is replaced by a new one
// with the town's current data. For others, null means that nothing is stored or that it has
// expired.
Ref<SocialData> SocialData::FindFresh(int64_t avatarID) {
    auto& data = DataManager::Instance();
    auto& known = data.SocialInfos;
    if (data.Resident && data.Resident->ID == avatarID) {
        auto owner = known[avatarID] = New<SocialData>();
        owner->SetAvatarPreview(data.Resident);
        return owner;
    }
    auto profile = At(known, avatarID);
    if (!profile || profile->CacheExpireAt < ServerClock->Now()) return nullptr;
    // The player can level up or change clothes without a fetch, so these fields are copied from
    // the live avatar at each call. The expiry time stays as it was.
    if (avatarID == data.MyAvatarID && profile->AvatarInfo) DescribeLocalPlayer(*profile->AvatarInfo);
    return profile;
}

// Needs a current town, even if `residentData` is null, because the relation comes from the town.
// In that case AvatarId keeps its value.
void SocialData::SetAvatarPreview(Ref<ResidentData> residentData) {
    auto town = DataManager::Instance().Town;
    AvatarInfo = New<Orvo::AvatarPreview>();
    if (residentData) {
        AvatarId = residentData->ID;
        AvatarInfo->TownId = town->ID;
        DescribeResident(*AvatarInfo, *residentData);
    }
    AvatarInfo->Relation = town->AvatarRelation;
    int minutes = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::SocialInfoCacheMinute);
    CacheExpireAt = ServerClock->Now() + Minutes(minutes);
}

// Changes only the Friend flag of the relation, and not the expiry time. AvatarInfo must have been
// set before.
void SocialData::ChangeSocialRelation(bool addAction) {
    AvatarInfo->Relation = WithFlag(AvatarInfo->Relation, Orvo::AvatarRelation::Friend, addAction);
}
