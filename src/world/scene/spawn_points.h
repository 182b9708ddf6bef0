// Points in templates where characters appear or walk to. The characters face the same way as the point's object.
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Marks where characters appear outdoors. A BuildingEntry is on a child of its building, and the other points are on
// objects with the tag EditorObject.
struct OutdoorSpawnPoint final : Component {
    NESTED_ENUM(PointType, TownEntry, BuildingEntry, StationEntry);
    PointType spotType = PointType::TownEntry;
    int buidlingRefID = 0;
};

struct IndoorSpawnPoint final : Component {};  // has no effect; characters appear at the room's Warp
struct IndoorTargetPoint final : Component {}; // has no effect
