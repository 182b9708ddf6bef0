#pragma once
#include "core/game/instance_id.h"
#include "protocol/names.h"
#include <optional>

struct LocalPosition {
    int32_t TownRefID = 0;
    InstanceID interiorID = {}; // undefined outdoors
    float x = 0, y = 0, height = 0, angle = 0;
    Orvo::Blueprint::Direction direction = {};

    bool IsOutdoor() const { return interiorID.Type == IdentifierType::Undefined; }
};

// What the client knows about another player in the same town.
struct PeerLocation final : Obj {
    int64_t AvatarID = 0; // 0: the player hasn't appeared yet
    Ref<Orvo::PeerInfo> Info;
    bool InformedMe = false; // whether the local player's details have been sent to the peer
    // Whether the two players have met since the local player last arrived somewhere, such as in a room or in another
    // area of the town. When they meet, the one who arrived later steps aside.
    bool HasMet = false;
    LocalPosition Pos;
    int64_t NewestSyncID = 0;      // the highest SyncId received from the peer; 0: none yet
    std::optional<double> MovedAt; // when the peer's last move arrived, in real seconds
};
