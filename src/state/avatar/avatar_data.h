#pragma once
#include "engine/object/scene_object.h"
#include "engine/rx/value.h"
#include "protocol/names.h"
#include "state/session/peer_location.h"

class AvatarAppearenceData;
class CharacterBase;
struct AgentLocation;
struct Identity;
struct WarpContext;

// Experience. What the HUD shows of it (Fx...) follows when a reward's flight has arrived.
class AvatarStatData final : public Obj {
public:
    int32_t MaxExp = 0, FxMaxExp = 0; // needed for the next level
    int32_t FxExp = 0;

    int32_t Exp() const { return exp; }
    void SetExp(int32_t value);
    DateTime ExpChangedAt() const { return expChangedAt; }
    void ResetFX();

private:
    int32_t exp = 0;
    DateTime expChangedAt;
};

// An avatar: the player's own (MyAvatarData), or another player's who has been seen in the town.
class AvatarData : public Obj {
public:
    explicit AvatarData(int64_t avatarID);
    void Set(int64_t homeTownID, std::string nickname, Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfit,
        Ref<Orvo::AvatarLevel> level, std::string guildName, int32_t fameRef, Orvo::ParentControlMode parentControlMode,
        int32_t penaltyPoint); // without a level, level and experience stay; without an outfit it wears nothing
    void Reposition(bool positionAsFollower, bool positionChanged, InstanceID interiorID, Vec3 pos);
    void SavePosition(Ptr<CharacterBase> character, InstanceID interiorID);
    Ref<Orvo::AvatarBaseInfo> BaseInfo() const;

    const int64_t ID;
    Ref<Orvo::AvatarHead> Head;
    Value<std::string> Nickname;
    int64_t HomeTownID = 0;
    const Ref<AvatarAppearenceData> Appearence;
    int32_t Level = 0, FXLevel = 0, RewardLevel = 0; // RewardLevel: the last one whose reward has been collected
    const Ref<AvatarStatData> Stat = New<AvatarStatData>();
    std::string GuildName;
    Value<int32_t> FameRefID, FamePoint, PenaltyPoint;
    Value<Orvo::ParentControlMode> ParentControlMode;
    int32_t HouseInteriorRef = 0;
    bool IsNew = false; // has just arrived in the town

    LocalPosition Position; // in the town
    bool PositionAsFollower = false;
    bool PositionChanged = false; // by a change of scene: the character is to be put there
    Ref<AgentLocation> SpawnLoc;
    Ref<WarpContext> WarpCtx;

    Ptr<CharacterBase> Character; // none: not in the scene
    Ptr<::Identity> Identity;
    Ptr<SceneObject> InactiveObject; // another player's, while it is not shown
};
