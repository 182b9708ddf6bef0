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

// Owns the characters of the player and of the other players in the town. Another player who is elsewhere, for example
// in a different room, is "invisible": an object with an Identity but without a character.
// Each heading below names the .cpp file with its functions.
class AvatarManager final : public ManagerBase<AvatarManager> {
public:
    AvatarManager();
    ~AvatarManager() override;

    OrderedMap<int64_t, Ref<AvatarData>> Avatars; // everybody in the town, including the player
    std::vector<Ref<AvatarData>> OnlineFriends;   // the other players in the town, in the order of their arrival

    // ---- the avatars in the town: avatar_manager.cpp
    Ptr<PlayerCharacter> GetPlayerCharacter(); // null: there is none, for example on the title screen
    Ref<MyAvatarData> GetMyAvatar() const;
    Ref<AvatarData> GetAvatar(int64_t avatarID) const;                // null: the avatar isn't in the town
    Ref<AvatarData> EnsureHasAvatarCharacter(Ref<AvatarData> avatar); // adds `avatar` to Avatars unless its ID is there
    Ref<AvatarData> SetFriendOnline(Ref<AvatarData> avatar);          // also starts to send the player's moves
    void SetFriendOffline(int64_t avatarID);
    bool HasOnlineFriends() const { return !OnlineFriends.empty(); }
    bool HasActiveFriends() const;             // at least one of OnlineFriends is in the scene
    Ref<AvatarData> FindNearestFriend() const; // the nearest friend in the scene; null: no friend is there

    bool IsGridOccupied(int gridX, int gridY) const;
    bool HasAnybodyStandOn(Ptr<SceneObject> object);
    void ReleaseAllProps(InstanceID interiorID); // everybody in that room gets up; with an empty ID, everybody outdoors
    void ReleaseProp(InstanceID propID);         // everybody on that prop gets up
    // Makes the other players resend their actions, so that characters who got up only on this screen sit down again.
    void RequestOthersActions();
    void MoveEverybodyOff(GridRect cells); // call this when something has been placed on the cells
    void ApplyQualitySetting();
    void ApplyLuminance(float pointLightValue, float glowValue); // indoors, characters always look as they do by day

    // ---- the avatars' objects: avatar_manager_objects.cpp
    void RemapAvatarID(Ref<AvatarData> me); // gives the player the previous town's character, or a new one
    // Places the avatar at its Position and dresses it. With `onBalloon`, the balloon controls its position and state.
    void PlaceAvatar(Ref<AvatarData> avatar, bool onTrain, bool onBalloon);
    Ref<AvatarData> CreateFriendCharacter(Ref<AvatarData> avatar);
    Ref<AvatarData> CreateInvisibleFriendCharacter(Ref<AvatarData> avatar);
    // DestroyCharacter and RemoveAvatar do nothing if the ID isn't in the town.
    void DestroyCharacter(int64_t avatarID);
    void RemoveAvatar(int64_t avatarID);       // called when that player has left the town
    void UnloadTown(bool switchTown) override; // also saves where the player is, for the next start of the game
    void UnloadGame() override;

    // ---- commands from scripts: avatar_manager_orders.cpp. An unsuitable kind of target is logged as an error.
    void SetPlayerLookAt(bool step, Ref<Reactive::TargetBase> target); // target: a Direction, Pos or Npc
    void SetPlayerWarpTo(Ref<Reactive::TargetBase> target);            // target: a Pos or Grid
    // `target` is a Pos, a Grid or an Npc.
    void SetPlayerMoveTo(bool run, Ref<Reactive::TargetBase> target, Action<> actionOnTargetReached = nullptr);

private:
    std::vector<Ptr<CharacterBase>> ActiveFriends() const;
    std::vector<Ptr<CharacterBase>> PlayerAndActiveFriends();
    void ApplyPositionAndOutfit(AvatarData& avatar, bool onTrain, bool onBalloon);
    void OnScenePreparing(Ref<SceneChangedEventArgs> args);
    void EnterScene(Ref<AvatarData> avatar, Ref<SceneChangedEventArgs> args);
    void OnSceneBeforeChanging();

    Ptr<PlayerCharacter> playerCharacter;
    bool playerWasMissed = false; // the missing player has been logged
    bool switchTown = false;      // the previous area was left for another area of the same town
};
