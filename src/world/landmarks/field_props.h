// Fixed props that do little more than set their Identity, which determines what actions a tap offers. Some have a
// padlock until the player reaches a certain level.
#pragma once
#include "core/game/instance_id.h"
#include "world/objects/physical_object.h"

// Gives the object the Identity of the only prop of that kind. In the map tool, does nothing and returns false.
bool SetFixedPropIdentity(SceneObject& object, IdentifierType kind);

// Returns whether the town's owner has the level for `permit`. At home, the player's new level counts immediately.
bool IsOwnerLevelHighEnough(Blueprint::PermitActionType permit);
// Returns the level to show on padlocks beyond the railroad crossing, or 0 (no padlock) while the crossing is closed.
int PadlockLevelBeyondCrossing(Blueprint::PermitActionType permit);

class PostBox final : public Component {
public:
    void Start() override;
};

class Talktree final : public PhysicalObject {
public:
    void Start() override;
};

class PondFishing final : public Component {
public:
    void Start() override;
};

class BrokenBridge final : public Component {
public:
    void Start() override;
};

class Pond final : public Component {
public:
    Ptr<SceneObject> pondFishSpawnPoint;
    void Start() override { SetFixedPropIdentity(*object, IdentifierType::Pond); }
};

class Tent final : public Component {
public:
    void Start() override { SetFixedPropIdentity(*object, IdentifierType::Tent); }
};

class HotAirBalloon final : public Component {
public:
    void Start() override { SetFixedPropIdentity(*object, IdentifierType::HotAirBallon); }
};

// ---- in the craft shop
// CraftDismantle and CraftEvolution are always locked.

class CraftMaking final : public Component {
public:
    std::vector<Ptr<SceneObject>> partcles; // activated one after another during crafting
    Ptr<SceneObject> iconPoint;             // the crafted item flies off from here
    void Start() override { SetFixedPropIdentity(*object, IdentifierType::CraftMaking); }
};

class CraftDismantle final : public Component {
public:
    void Start() override;
};

class CraftEvolution final : public Component {
public:
    void Start() override;
};
