#pragma once
#include "characters/base/character_base.h"

// Another player's character in the town. It follows the routes that the other player's client sends. On its own, it
// only watches or follows its `followTarget`.
class FriendCharacter final : public CharacterBase {
public:
    void Awake() override;
    void Update() override;

    // Cancels the character's routes and path, and takes it off its prop, before it is moved elsewhere.
    void CancelActions();
    // Call this when the character has fallen behind its player, who is at `place` or on the way there. Cancels what
    // the character is doing and, unless it is near enough to walk, moves it to `place` immediately. Does nothing if
    // the character can't stand there.
    void CatchUp(Vec2 place);
    // Moves the character there directly if it can stand there, because the other player's client has found a path.
    void OnPathNotFound(Vec2 requestedTargetPos) override;

    void CheckForFollow(Ptr<PhysicalObject> target);
    void CheckForIdleLookAt(Ptr<PhysicalObject> target);
};
