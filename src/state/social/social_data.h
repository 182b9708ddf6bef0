#pragma once
#include "protocol/names.h"

class ResidentData;

// What the profile screens show about an avatar, as last fetched.
class SocialData final : public Obj {
public:
    int64_t AvatarId = 0;
    Ref<Orvo::AvatarPreview> AvatarInfo;
    DateTime CacheExpireAt; // when the profile must be fetched again, in server time

    // Returns the profile if no request is needed: a new one for the owner of the current town, or one that hasn't
    // expired. Returns null if it must be fetched.
    static Ref<SocialData> FindFresh(int64_t avatarID);

    // Fills the profile from the current town and its owner, without a request. If `residentData` is null, the profile
    // has only the relation between the town's owner and the local player.
    void SetAvatarPreview(Ref<ResidentData> residentData);
    void ChangeSocialRelation(bool addAction); // `addAction`: the avatar is now the player's friend
};
