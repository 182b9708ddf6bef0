#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include "engine/object/vec2.h"

// Where a command to an NPC points, or where one appears.
namespace Reactive {
NAMED_ENUM(
    Targets, Undefined, Direction, Pos, Grid, SpawnPoint, Waypoint, Player, Npc, Object, Building, Room, Door, Train)

struct TargetBase : Obj { // TODO the kinds
    explicit TargetBase(Targets type) : targetType(type) {}
    virtual std::string ToString() const = 0; // for the log
    const Targets targetType;
};

struct TargetPos final : TargetBase {
    explicit TargetPos(Vec2 pos) : TargetBase(Targets::Pos), pos(pos) {}
    std::string ToString() const override { return "TargetPos"; }
    const Vec2 pos;
};
}

inline Vec2 ToEngineVector2(Ref<Reactive::TargetPos> target) { return target->pos; }
