#pragma once
#include "core/game/manager_base.h"
#include "engine/object/obj.h"
#include <vector>

class AvatarData;
class CharacterBase;
class MyAvatarData;
class SceneObject;

// The characters of the player and of the other players in the town.
class AvatarManager final : public ManagerBase<AvatarManager> { // TODO the characters of the players in the town
public:
    AvatarManager();
    ~AvatarManager() override;

    std::vector<Ref<AvatarData>> OnlineFriends; // the other players in the town, in the order of their arrival

    bool HasActiveFriends() const; // one of them is in the scene
    Ref<MyAvatarData> GetMyAvatar() const;
    Ptr<CharacterBase> GetPlayerCharacter() const;
    bool HasAnybodyStandOn(Ptr<SceneObject>) const { return false; }
};
