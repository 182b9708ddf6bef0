#pragma once
#include "characters/base/character_base.h"

// The character of another player in the town. That player's routes move it; by itself it only watches or follows its
// followTarget.
class FriendCharacter final : public CharacterBase {
public:
    void Awake() override;
    void Update() override;

    void CheckForFollow(Ptr<PhysicalObject> target);
    void CheckForIdleLookAt(Ptr<PhysicalObject> target);
};
