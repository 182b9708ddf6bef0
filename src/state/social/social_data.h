#pragma once
#include "protocol/names.h"

class ResidentData;

// What the profile screens show of an avatar, as fetched last.
class SocialData final : public Obj {
public:
    int64_t AvatarId = 0;
    Ref<Orvo::AvatarPreview> AvatarInfo;
    DateTime CacheExpireAt; // by the server's clock; then it is to be fetched again

    // What is known without asking: the profile of the owner of the town on screen, made anew, or one that was fetched
    // lately. Null: it is to be fetched.
    static Ref<SocialData> FindFresh(int64_t avatarID);

    // Makes it anew, without asking, from the town on screen and its owner. Without an owner it is empty.
    void SetAvatarPreview(Ref<ResidentData> residentData);
    void ChangeSocialRelation(bool addAction); // whether the avatar is the player's friend now
};
