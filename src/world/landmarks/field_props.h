// Fixed props that only tell what they are, so that a touch finds their actions; some carry a lock until a level.
#pragma once
#include "core/game/instance_id.h"
#include "world/objects/physical_object.h"

// Gives the object the identity of the one thing of that kind. False, and nothing happens, in the map tool.
bool IdentifyFixedProp(SceneObject& object, IdentifierType kind);

bool IsOpenForOwner(Blueprint::PermitActionType permit); // for the town's owner, who at home rises at once
// For the padlocks beyond the crossing: 0, which is none, while that is closed.
int LevelPromisedByGuild(Blueprint::PermitActionType permit);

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
    void Start() override { IdentifyFixedProp(*object, IdentifierType::Pond); }
};

class Tent final : public Component {
public:
    void Start() override { IdentifyFixedProp(*object, IdentifierType::Tent); }
};

class HotAirBalloon final : public Component {
public:
    void Start() override { IdentifyFixedProp(*object, IdentifierType::HotAirBallon); }
};

// ---- in the craft shop. The last two are always locked.

class CraftMaking final : public Component {
public:
    std::vector<Ptr<SceneObject>> partcles; // switched on one after another while something is made
    Ptr<SceneObject> iconPoint;             // where it is shown then
    void Start() override { IdentifyFixedProp(*object, IdentifierType::CraftMaking); }
};

class CraftDismantle final : public Component {
public:
    void Start() override;
};

class CraftEvolution final : public Component {
public:
    void Start() override;
};
