#pragma once
#include "characters/base/character_base.h"

// The character of another player in the town. That player's routes move it; by itself it only watches or follows its
// followTarget.
class FriendCharacter final : public CharacterBase {
public:
    void Awake() override;
    void Update() override;

    void DropEverything(); // its routes, its way and its prop: it is about to be put somewhere else
    // It has fallen behind its player, who is at that place or on his way there. Unless the place is near, it is there at
    // once. A place where nobody can stand changes nothing.
    void CatchUp(Vec2 place);
    void OnPathNotFound(Vec2 requestedTargetPos) override; // its player has found a way

    void CheckForFollow(Ptr<PhysicalObject> target);
    void CheckForIdleLookAt(Ptr<PhysicalObject> target);
};
