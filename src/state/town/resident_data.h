#pragma once
#include "protocol/names.h"

class CharacterAppearenceData;

// The owner of the current town.
class ResidentData final : public Obj {
public:
    ResidentData() = default;
    // In the NPC's town, the owner's name and looks come from the tables.
    explicit ResidentData(Ref<Orvo::Resident> resident);

    int64_t ID = 0; // the avatar's ID; NpcTownID for the NPC
    const std::string ShardName;
    int32_t Level = 0;
    std::string Nickname, Greeting;
    int16_t GameFriendCount = 0, FollowerCount = 0;
    int32_t FameRef = 0;
    int32_t PenaltyPoint = 0;
    int64_t GuildId = 0;
    std::string GuildName;
    int16_t GuildLv = 0;
    std::string GuildNotice;
    Ref<Orvo::GuildEmblem> Emblem;
    Ref<Orvo::AvatarHead> Head;
    Ref<CharacterAppearenceData> Appearence;

    void Renew(const Orvo::AvatarPreview& preview); // copies the greeting, the friend counts and the guild

    void ChangeNickname(std::string newName) { Nickname = std::move(newName); }
    void ChangeLevelPoint(int32_t newPoint) { Level = newPoint; }

private:
    void BecomeNpcTownOwner();
};
