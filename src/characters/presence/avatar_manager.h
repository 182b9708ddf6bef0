#pragma once
#include "characters/players/player_character.h"
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"
#include <vector>

class AvatarData;
struct GridRect;
class MyAvatarData;
namespace Reactive {
struct TargetBase;
}

// The characters of the player and of the other players in the town. Another player who is not on the same side of the
// doors is "invisible": an object without a figure, which still carries the name and what is said.
// The operations stand in one .cpp for each subject, which the headings below name.
class AvatarManager final : public ManagerBase<AvatarManager> {
public:
    AvatarManager();
    ~AvatarManager() override;

    OrderedMap<int64_t, Ref<AvatarData>> Avatars; // who has had an object in this town, the player too
    std::vector<Ref<AvatarData>> OnlineFriends;   // the other players in the town, in the order of their arrival

    // ---- who is there: avatar_manager.cpp
    Ptr<PlayerCharacter> GetPlayerCharacter(); // null outside a town
    Ref<MyAvatarData> GetMyAvatar() const;
    Ref<AvatarData> GetAvatar(int64_t avatarID) const;                // null: not in the town
    Ref<AvatarData> EnsureHasAvatarCharacter(Ref<AvatarData> avatar); // enters it in Avatars, unless its id is there
    Ref<AvatarData> SetFriendOnline(Ref<AvatarData> avatar);          // the player's moves are sent from then on
    void SetFriendOffline(int64_t avatarID);
    bool HasOnlineFriends() const { return !OnlineFriends.empty(); }
    bool HasActiveFriends() const;             // one of them is in the scene
    Ref<AvatarData> FindNearestFriend() const; // of those in the scene; null: none

    bool IsGridOccupied(int gridX, int gridY) const;
    bool HasAnybodyStandOn(Ptr<SceneObject> object);
    void ReleaseAllProps(InstanceID interiorID); // all in that room get up; with no id, all outdoors
    void ReleaseProp(InstanceID propID);         // who uses it gets up
    void AskWhatOthersDo();                      // they tell it anew: who got up on this screen alone sits down again
    void LetOut(GridRect cells);                 // just built over: who stands there is put beside them
    void ApplyQualitySetting();
    void ApplyLuminance(float pointLightValue, float glowValue); // indoors it is always day

    // ---- their objects: avatar_manager_objects.cpp
    void RemapAvatarID(Ref<AvatarData> me); // gives the player a character: the one of the last town, or a new one
    // Where its Position says, and dressed. By balloon, its place and state are the balloon's business.
    void PlaceAvatar(Ref<AvatarData> avatar, bool onTrain, bool onBalloon);
    Ref<AvatarData> CreateFriendCharacter(Ref<AvatarData> avatar);
    Ref<AvatarData> CreateInvisibleFriendCharacter(Ref<AvatarData> avatar);
    void DestroyCharacter(int64_t avatarID);   // these two do nothing for an id that is not in the town
    void RemoveAvatar(int64_t avatarID);       // that player has left
    void UnloadTown(bool switchTown) override; // also saves where the player is, for the next start
    void UnloadGame() override;

    // ---- orders of scripts: avatar_manager_orders.cpp. A kind of target that doesn't fit is an error in the log
    void SetPlayerLookAt(bool step, Ref<Reactive::TargetBase> target); // a Direction, Pos or Npc
    void SetPlayerWarpTo(Ref<Reactive::TargetBase> target);            // a Pos or Grid
    // To a Pos, a Grid or an Npc.
    void SetPlayerMoveTo(bool run, Ref<Reactive::TargetBase> target, Action<> actionOnTargetReached = nullptr);

private:
    std::vector<Ptr<CharacterBase>> ActiveFriends() const;
    std::vector<Ptr<CharacterBase>> PlayerAndActiveFriends();
    void ApplyPositionAndOutfit(AvatarData& avatar, bool onTrain, bool onBalloon);
    void OnScenePreparing(Ref<SceneChangedEventArgs> args);
    void EnterScene(Ref<AvatarData> avatar, Ref<SceneChangedEventArgs> args);
    void OnSceneBeforeChanging();

    Ptr<PlayerCharacter> playerCharacter;
    bool playerWasMissed = false; // the log has been told
    bool switchTown = false;      // the last town was left for another of its areas
};
