#pragma once
#include "core/game/instance_id.h"
#include "protocol/names.h"
#include <optional>

struct LocalPosition {
    int32_t TownRefID = 0;
    InstanceID interiorID = {}; // none outdoors
    float x = 0, y = 0, height = 0, angle = 0;
    Orvo::Blueprint::Direction direction = {};

    bool IsOutdoor() const { return interiorID.Type == IdentifierType::Undefined; }
};

// What is known of another player in the same town.
struct PeerLocation final : Obj {
    int64_t AvatarID = 0; // 0: he has not appeared yet
    Ref<Orvo::PeerInfo> Info;
    bool InformedMe = false; // whether the peer knows where the player is
    bool HasMet = false;     // since the player has come through the last door: who came later has made room
    LocalPosition Pos;
    int64_t NewestSyncID = 0;      // of his routes so far; 0: none has had one
    std::optional<double> MovedAt; // when his last move came, in real seconds
};
