// The target of a command to an NPC or to the player, or the place where a character appears. It is created from
// values, or from expressions evaluated when the command is given:
//   New<Reactive::TargetPos>(3, 4)      New<Reactive::TargetPos>("{$x},4")
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"

class SceneObject;
namespace BehaviorTree {
class Blackboard;
struct IBValue;
}

namespace Reactive {
NAMED_ENUM(
    Targets, Undefined, Direction, Pos, Grid, SpawnPoint, Waypoint, Player, Npc, Object, Building, Room, Door, Train)

inline constexpr char UnusableTarget[] = "Not implemented!"; // logged when a function can't use that kind of target

struct TargetBase : Obj {
    using Board = Ref<BehaviorTree::Blackboard>;
    explicit TargetBase(Targets type) : targetType(type) {}
    const Targets targetType;

    virtual std::string ToString() const { return "Reactive.Target" + Name(targetType); } // for the log
    // Evaluates the expressions. A value without an expression stays as it is. If an expression doesn't return a
    // number, its value isn't changed either, and an error is logged.
    virtual void ExprToValue(Board) {}
    virtual Ref<TargetBase> Clone() const { return nullptr; } // copies the expressions, but not the values
};

struct TargetDirection final : TargetBase {
    explicit TargetDirection(std::string valueExpr);
    std::string ToString() const override { return direction; }
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetDirection>(valueExpr); }
    float Angle() const; // throws if `direction` isn't a direction's name

    std::string direction; // such as "North"
    std::string valueExpr;
};

struct TargetPos final : TargetBase {
    TargetPos(float x, float y) : TargetBase(Targets::Pos), x(x), y(y) {}
    explicit TargetPos(Vec2 pos) : TargetPos(pos.x, pos.y) {}
    explicit TargetPos(std::string valueExpr) : TargetBase(Targets::Pos), valueExpr(std::move(valueExpr)) {}
    std::string ToString() const override;
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetPos>(valueExpr); }

    float x = 0, y = 0; // a position on the ground
    std::string valueExpr;
};

struct TargetGrid final : TargetBase {
    TargetGrid(int x, int y) : TargetBase(Targets::Grid), x(x), y(y) {}
    explicit TargetGrid(std::string valueExpr) : TargetBase(Targets::Grid), valueExpr(std::move(valueExpr)) {}
    std::string ToString() const override;
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetGrid>(valueExpr); }

    int x = 0, y = 0;
    std::string valueExpr;
};

struct TargetSpawnPoint final : TargetBase {
    explicit TargetSpawnPoint(std::string nameExpr);
    std::string ToString() const override { return "SpawnPoint=" + name; }
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetSpawnPoint>(nameExpr); }

    std::string name; // the name of a marker
    std::string nameExpr;
};

struct TargetWaypoint final : TargetBase {
    TargetWaypoint(std::string group, int32_t id);
    TargetWaypoint(std::string groupExpr, std::string idExpr);
    std::string ToString() const override;
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetWaypoint>(groupExpr, idExpr); }

    std::string group;
    int32_t id = 0; // 0: any path of the group
    std::string groupExpr, idExpr;
};

struct TargetNpc final : TargetBase {
    explicit TargetNpc(int32_t id) : TargetBase(Targets::Npc), id(id) {}
    explicit TargetNpc(std::string idExpr) : TargetBase(Targets::Npc), idExpr(std::move(idExpr)) {}
    std::string ToString() const override { return "NPC=" + std::to_string(id); }
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetNpc>(idExpr); }

    int32_t id = 0;
    std::string idExpr;
};

struct TargetObject final : TargetBase {
    TargetObject();
    ~TargetObject() override;
    void SetInstanceID(std::string newInstanceIDExpr, std::string newOffsetExpr, float newDistance);
    void SetReference(std::string newValueExpr, std::string newOffsetExpr, float newDistance);
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override;
    Ptr<SceneObject> GetSceneObject() const; // the object in `objectRef`; null: there is none, or it was destroyed

    int64_t instanceID = 0;
    float offsetX = 0, offsetY = 0;
    float distance = 0; // distance to keep from the object
    Ref<BehaviorTree::IBValue> objectRef;
    std::string instanceIDExpr, valueExpr, offsetExpr;
};

struct TargetBuilding final : TargetBase {
    explicit TargetBuilding(int64_t instanceID) : TargetBase(Targets::Building), instanceID(instanceID) {}
    explicit TargetBuilding(std::string expr) : TargetBase(Targets::Building), instanceIDExpr(std::move(expr)) {}
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetBuilding>(instanceIDExpr); }

    int64_t instanceID = 0;
    std::string instanceIDExpr;
};

struct TargetRoom final : TargetBase {
    explicit TargetRoom(std::string slotExpr) : TargetBase(Targets::Room), slotExpr(std::move(slotExpr)) {}
    void ExprToValue(Board blackboard) override;
    Ref<TargetBase> Clone() const override { return New<TargetRoom>(slotExpr); }

    int32_t slot = 0;
    std::string slotExpr;
};

template<Targets kind> struct TargetWithoutValues final : TargetBase {
    TargetWithoutValues() : TargetBase(kind) {}
    std::string ToString() const override { return kind == Targets::Player ? "Player" : TargetBase::ToString(); }
    Ref<TargetBase> Clone() const override { return New<TargetWithoutValues>(); }
};
using TargetPlayer = TargetWithoutValues<Targets::Player>;
using TargetDoor = TargetWithoutValues<Targets::Door>;
using TargetTrain = TargetWithoutValues<Targets::Train>;
}

inline Vec2 ToEngineVector2(Ref<Reactive::TargetPos> target) { return {target->x, target->y}; }
