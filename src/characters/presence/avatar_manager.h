#pragma once
#include "core/game/manager_base.h"
#include "engine/object/obj.h"

class CharacterBase;
class MyAvatarData;

// The characters of the player and of the other players in the town.
class AvatarManager final : public ManagerBase<AvatarManager> { // TODO the characters of the players in the town
public:
    Ref<MyAvatarData> GetMyAvatar() const;
    Ptr<CharacterBase> GetPlayerCharacter() const { return nullptr; }
};
