#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include "engine/object/vec2.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

class SceneObject;

// Where a command to an NPC points, or where one appears.
namespace Reactive {
NAMED_ENUM(
    Targets, Undefined, Direction, Pos, Grid, SpawnPoint, Waypoint, Player, Npc, Object, Building, Room, Door, Train)

struct TargetBase : Obj { // TODO the other kinds, and values that are expressions
    explicit TargetBase(Targets type) : targetType(type) {}
    virtual std::string ToString() const { return "Reactive.Target" + Name(targetType); } // for the log
    const Targets targetType;
};

struct TargetPos final : TargetBase {
    TargetPos(float x, float y) : TargetBase(Targets::Pos), x(x), y(y) {}
    explicit TargetPos(Vec2 pos) : TargetPos(pos.x, pos.y) {}
    std::string ToString() const override { return Format("({0},{1})", x, y); }
    float x, y; // a logic position
};

struct TargetGrid final : TargetBase {
    TargetGrid(int x, int y) : TargetBase(Targets::Grid), x(x), y(y) {}
    std::string ToString() const override { return Format("({0},{1})", x, y); }
    int x, y;
};

struct TargetSpawnPoint final : TargetBase {
    explicit TargetSpawnPoint(std::string name) : TargetBase(Targets::SpawnPoint), name(std::move(name)) {}
    std::string ToString() const override { return "SpawnPoint=" + name; }
    std::string name;
};

struct TargetWaypoint final : TargetBase {
    TargetWaypoint(std::string group, int32_t id) : TargetBase(Targets::Waypoint), group(std::move(group)), id(id) {}
    std::string ToString() const override { return Format("({0}:{1})", group, id); }
    std::string group;
    int32_t id; // 0: any path of the group
};

struct TargetObject final : TargetBase {
    TargetObject() : TargetBase(Targets::Object) {}
    Ptr<SceneObject> GetSceneObject() const { // TODO that of objectRef, a variable of the agent's blackboard
        NotBuilt("TargetObject::GetSceneObject");
        return nullptr;
    }
    float offsetX = 0, offsetY = 0;
    float distance = 0; // that is kept from it
};
}

inline Vec2 ToEngineVector2(Ref<Reactive::TargetPos> target) { return {target->x, target->y}; }
