#pragma once
#include "engine/object/scene_object.h"
#include "engine/rx/value.h"
#include "protocol/names.h"
#include "state/session/peer_location.h"
#include <set>

class AvatarAppearenceData;
class CharacterBase;
struct AgentLocation;
struct Identity;
struct WarpContext;

// An avatar's experience. The HUD shows the Fx... values, which are updated when the icon of a reward arrives.
class AvatarStatData final : public Obj {
public:
    int32_t MaxExp = 0, FxMaxExp = 0; // the experience needed for the next level
    int32_t FxExp = 0;

    int32_t Exp() const { return exp; }
    void SetExp(int32_t value);
    DateTime ExpChangedAt() const { return expChangedAt; }
    void ResetFX();

private:
    int32_t exp = 0;
    DateTime expChangedAt;
};

// The avatar of the local player (MyAvatarData), or of another player who has been in the same town.
class AvatarData : public Obj {
public:
    explicit AvatarData(int64_t avatarID);
    // If `level` is null, the level and experience don't change. If `outfit` is null, the avatar wears nothing.
    void Set(int64_t homeTownID, std::string nickname, Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfit,
        Ref<Orvo::AvatarLevel> level, std::string guildName, int32_t fameRef, Orvo::ParentControlMode parentControlMode,
        int32_t penaltyPoint);
    void Reposition(bool positionAsFollower, bool positionChanged, InstanceID interiorID, Vec3 pos);
    void SavePosition(Ptr<CharacterBase> character, InstanceID interiorID);
    Ref<Orvo::AvatarBaseInfo> BaseInfo() const;

    const int64_t ID;
    Ref<Orvo::AvatarHead> Head;
    Value<std::string> Nickname;
    int64_t HomeTownID = 0;
    const Ref<AvatarAppearenceData> Appearence;
    int32_t Level = 0, FXLevel = 0, RewardLevel = 0; // RewardLevel: the last level whose reward was collected
    const Ref<AvatarStatData> Stat = New<AvatarStatData>();
    std::string GuildName;
    Value<int32_t> FameRefID, FamePoint, PenaltyPoint;
    Value<Orvo::ParentControlMode> ParentControlMode;
    int32_t HouseInteriorRef = 0;
    std::set<int64_t> MetInTowns; // where the player has met this other player since logging in
    bool IsNew = false;           // arrived after the player, and is still marked as new in the list of visitors

    LocalPosition Position; // in the town
    bool PositionAsFollower = false;
    // The player has returned to a scene: the character must be placed at `Position`, where it stood before.
    bool PositionChanged = false;
    Ref<AgentLocation> SpawnLoc;
    Ref<WarpContext> WarpCtx;

    Ptr<CharacterBase> Character; // null: not in the scene
    Ptr<::Identity> Identity;
    // Another player can have two objects, one with a character and one without. This is the one that isn't in use.
    Ptr<SceneObject> InactiveObject;
};
