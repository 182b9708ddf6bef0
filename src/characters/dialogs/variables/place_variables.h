// Script variables for places: the scene, the town, cells, positions, buildings and props.   $World.IsOutdoor
#pragma once
#include "core/game/instance_id.h"
#include "engine/math/vec2.h"
#include "engine/math/vec3.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"
#include "scripting/variables/blackboard_variable_base.h"

class SceneObject;
class TraitPropActionPoint;

class WorldSceneVariable final : public BlackboardVariableBase {
public:
    WorldSceneVariable() : BlackboardVariableBase(BComplexType::WorldScene) {}
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    static Result GetInterior();
};

class TownVariable final : public BlackboardVariableBase {
public:
    TownVariable() : BlackboardVariableBase(BComplexType::Town) {}
    Result GetProperty(std::string property) override; // properties: TownRelation, Type
};

class GridVariable final : public BlackboardVariableBase {
public:
    explicit GridVariable(GridPos cell) : BlackboardVariableBase(BComplexType::Grid), grid(cell) {}
    Result GetProperty(std::string property) override; // properties: X, Y

private:
    const GridPos grid;
};

class PosVariable final : public BlackboardVariableBase {
public:
    PosVariable(Vec2 logicPos, float height)
        : BlackboardVariableBase(BComplexType::Pos), LogicPos(logicPos), height(height) {}
    const Vec2 LogicPos;
    Vec3 PhysicsPos() const { return {LogicPos.x, height, LogicPos.y}; }
    Result GetProperty(std::string property) override; // properties: X, Y, Height

private:
    const float height;
};

// An object in the scene. Its value is null once the object is destroyed.
class SceneObjectVariable final : public BlackboardVariableBase {
public:
    explicit SceneObjectVariable(Ptr<SceneObject> object)
        : BlackboardVariableBase(BComplexType::SceneObject), sceneObject(object) {}
    Ptr<SceneObject> GetSceneObject() const { return sceneObject; }
    Result GetValue() override { return sceneObject ? Result(this) : Null(); }
    Result GetProperty(std::string property) override; // properties: Pos, Forward

private:
    const Ptr<SceneObject> sceneObject;
};

class InstanceIDVariable final : public BlackboardVariableBase {
public:
    explicit InstanceIDVariable(::InstanceID id) : BlackboardVariableBase(BComplexType::InstanceID), InstanceID(id) {}
    const ::InstanceID InstanceID;
    Result GetProperty(std::string property) override; // properties: Type, ID
};

class InteriorDataVariable final : public BlackboardVariableBase {
public:
    InteriorDataVariable() : BlackboardVariableBase(BComplexType::InteriorData) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};

// A row of the Shop table. A variable without a row creates others: $BuildingRef.New(501).ID
class BuildingRefVariable final : public BlackboardVariableBase {
public:
    explicit BuildingRefVariable(Ptr<Blueprint::Shop> row);
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    const Ptr<Blueprint::Shop> buildingRef;
};

// The prop whose event is being checked:   $Prop.IsEmpty(0)
class PropVariable final : public BlackboardVariableBase {
public:
    explicit PropVariable(Ptr<TraitPropActionPoint> places)
        : BlackboardVariableBase(BComplexType::Prop), traitActionPoint(places) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    const Ptr<TraitPropActionPoint> traitActionPoint;
};
