// Places in templates where somebody appears or goes to, looking where the object looks.
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// A building's entry is among its children; the others are tagged EditorObject.
struct OutdoorSpawnPoint final : Component {
    NESTED_ENUM(PointType, TownEntry, BuildingEntry, StationEntry);
    PointType spotType = PointType::TownEntry;
    int buidlingRefID = 0;
};

struct IndoorSpawnPoint final : Component {};
struct IndoorTargetPoint final : Component {};
