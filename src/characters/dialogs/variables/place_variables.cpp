/*
 * Lets scripts read where things are and find spots near a character. GetProperty turns scene,
 * town, cell, object and building data into script values, and gives null for a name it doesn't
 * know; Answer runs methods, some of which take other variables as arguments. Ground positions
 * leave this code in two forms: a PosVariable, which keeps the height, or the text "x,y" from
 * PositionText, where y is the world's z. Scene and town data are fetched from DataManager at each
 * query, so the answers follow the current scene.
 */
#include "characters/dialogs/variables/place_variables.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/variables/character_variables.h"
#include "core/game/world_scene_data.h"
#include "core/resources/layer_def.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/interiors/interior_manager.h"

static Vec2 ToGroundPosition(Vec3 point) { return {point.x, point.z}; }

static Ref<BehaviorTree::IBValue> PositionText(Vec2 position) {
    auto written = [](float number) { return New<BehaviorTree::FloatValue>(number + 0.f)->ToString(); }; // never "-0"
    return New<BehaviorTree::StringValue>(written(position.x) + "," + written(position.y));
}

// Returns a free position beside the character, roughly in the direction that `facing` faces.
static Ref<BehaviorTree::IBValue> FindAdjacentMovablePosition(Ptr<CharacterBase> character, Ptr<SceneObject> facing) {
    constexpr int attempts = 5;
    constexpr float chestHeight = 1.2f, radius = 0.5f, reach = 1.5f, widestSwerve = 0.5f;
    if (!character || !facing) return BehaviorTree::Const->Null;
    Vec3 origin = character->object->WorldPosition() + character->object->Up() * chestHeight;
    for (int i = 0; i < attempts; ++i) {
        // Each try picks a side at random and swerves towards it from the facing direction. The
        // blend ends at 0.5, where forward and sideways are equal, so the swerve is at most 45
        // degrees.
        Vec3 side{Random::Range(0, 2) == 0 ? -1.f : 1.f, 0, 0};
        Vec3 way = Quat::Looking(facing->Forward()) * Lerp(Vec3{0, 0, 1}, side, Random::Range(0.f, widestSwerve));
        // A point one unit from the character on the ground plane. It serves only as a direction,
        // since the sweep's length is set by reach.
        Vec2 step =
            character->currentPosition + Normalized(ToGroundPosition(origin + way) - character->currentPosition);
        Ray sweep{origin, Normalized(Vec3{step.x, character->currentHeight + chestHeight, step.y} - origin)};
        // The sphere must travel the whole reach without a hit. The result is its centre at the
        // end, 1.5 from the origin, with the sphere's radius of 0.5 clear around it.
        if (!Physics::SphereCast(sweep, radius, reach, LayerDef::maskForMoveCollision))
            return PositionText(ToGroundPosition(sweep.At(reach)));
    }
    // Five blocked tries give null, even if there is room in a direction that wasn't tried, so
    // scripts must expect it.
    return BehaviorTree::Const->Null;
}

static Ref<BehaviorTree::IBValue> FindAdjacentWaterPosition(Ptr<CharacterBase> character) {
    using enum Blueprint::Direction;
    constexpr float cellsAway = 2, lookFrom = 39, lookDown = 40;
    if (!character) return BehaviorTree::Const->Null;
    GridPos cell = character->CurrentGridPos();
    // The order is fixed and the first match wins: with water to the east and west, the eastern
    // spot is returned.
    for (auto direction : {South, East, North, West}) {
        Vec2 spot = Vec2{float(cell.gridX), float(cell.gridY)} +
                    MathFunctions::GetGridOffsetFromDirection(direction) * cellsAway;
        // Starting at height 39 with a length of 40, the ray ends at height -1, so lower water
        // isn't found.
        Ray down{{spot.x, lookFrom, spot.y}, {0, -1, 0}};
        // Ground is in the mask so that it hides water beneath it: the nearest hit decides, and it
        // must be water.
        auto hit = Physics::Raycast(down, lookDown, LayerDef::maskForWater | LayerDef::maskForGround);
        if (hit && hit->collider->object->layer == LayerDef::water) return PositionText(spot);
    }
    return BehaviorTree::Const->Null;
}

WorldSceneVariable::Result WorldSceneVariable::GetProperty(std::string property) {
    auto& scene = *DataManager::Instance().GetWorldScene();
    if (property == "TownID") return Long(scene.TownID);
    if (property == "InteriorID") return Long(scene.InteriorID.No);
    if (property == "BuildingID") return Long(scene.BuildingID.No);
    if (property == "BuildingRefID") return Int(scene.BuildingRefID);
    if (property == "IsOutdoor") return Truth(scene.IsOutdoor());
    if (property == "IsMyTown") return Truth(scene.TownID == DataManager::Instance().MyAvatar->HomeTownID);
    // Houses and shops are kept apart by the interior's type: in a house, IsInBuilding is false.
    if (property == "IsInHouse") return Truth(scene.InteriorID.Type == IdentifierType::HouseInterior);
    if (property == "IsInBuilding") return Truth(scene.InteriorID.Type == IdentifierType::ShopInterior);
    return Null();
}

WorldSceneVariable::Result WorldSceneVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method == "GetInterior") return GetInterior();
    if (method == "FindAdjacentMovablePosition")
        return FindAdjacentMovablePosition(args.Exactly(2).GetAdapter<CharacterVariable>(0)->Character,
            args.GetAdapter<SceneObjectVariable>(1)->GetSceneObject());
    if (method == "FindAdjacentWaterPosition")
        return FindAdjacentWaterPosition(args.Exactly(1).GetAdapter<CharacterVariable>(0)->Character);
    return nullptr;
}

WorldSceneVariable::Result WorldSceneVariable::GetInterior() {
    auto room = DataManager::Instance().GetWorldScene()->InteriorID;
    // A shop's room counts only while InteriorManager has a controller for it; a house needs none.
    bool isShop = room.Type == IdentifierType::ShopInterior && InteriorManager::Instance().Ctrls.FindIndex(room) >= 0;
    return isShop || room.Type == IdentifierType::HouseInterior ? New<InteriorDataVariable>() : Null();
}

TownVariable::Result TownVariable::GetProperty(std::string property) {
    auto& data = DataManager::Instance();
    // A text rather than a number: map type 2 gives "2".
    if (property == "Type") return Text(std::to_string(data.Town->MapType));
    if (property != "TownRelation") return Null();
    // The order matters: the player's own town and NPC towns are settled before the relation is
    // looked at, and OtherTown is what remains.
    if (data.IsInMyTown()) return Text("MyTown");
    if (data.Town->IsNpcTown()) return Text("NpcTown");
    return Text(HasAny(data.Town->AvatarRelation, Orvo::AvatarRelation::Friend) ? "FriendTown" : "OtherTown");
}

GridVariable::Result GridVariable::GetProperty(std::string property) {
    if (property == "X") return Int(grid.gridX);
    if (property == "Y") return Int(grid.gridY);
    return Null();
}

PosVariable::Result PosVariable::GetProperty(std::string property) {
    if (property == "X") return Float(LogicPos.x);
    if (property == "Y") return Float(LogicPos.y);
    if (property == "Height") return Float(height);
    return Null();
}

SceneObjectVariable::Result SceneObjectVariable::GetProperty(std::string property) {
    if (!sceneObject) return Null();
    Vec3 position = sceneObject->WorldPosition();
    if (property == "Pos") return New<PosVariable>(ToGroundPosition(position), position.y);
    // Unlike Pos, this is a text. Any tilt is dropped and the rest scaled to length 1: forward
    // (0.36, 0.8, 0.48) becomes (0.6, 0.8).
    if (property == "Forward")
        return PositionText(
            Normalized(ToGroundPosition(position + sceneObject->Forward()) - ToGroundPosition(position)));
    return Null();
}

InstanceIDVariable::Result InstanceIDVariable::GetProperty(std::string property) {
    if (property == "Type") return Text(::Name(InstanceID.Type));
    if (property == "ID") return Long(InstanceID.No);
    return Null();
}

InteriorDataVariable::Result InteriorDataVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method != "CheckPartyGuests") return nullptr;
    args.Exactly(1);
    return Result(this);
}

BuildingRefVariable::BuildingRefVariable(Ptr<Blueprint::Shop> row)
    : BlackboardVariableBase(BComplexType::BuildingRef), buildingRef(row) {}

BuildingRefVariable::Result BuildingRefVariable::GetProperty(std::string property) {
    return property == "ID" && buildingRef ? Int(buildingRef->ID) : Null();
}

BuildingRefVariable::Result BuildingRefVariable::Answer(const std::string& method, const MethodArguments& args) {
    // Only a variable without a row answers New, so calls can't be chained as in
    // New(501).New(502).
    if (method != "New" || buildingRef) return nullptr;
    return New<BuildingRefVariable>(Row<Blueprint::Shop>(args.Exactly(1).GetInt(0)));
}

PropVariable::Result PropVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method != "IsEmpty") return nullptr;
    // The argument is the number of a place at the prop; the answer is true if nobody occupies it.
    return Truth(!traitActionPoint->GetOccupant(args.Exactly(1).GetInt(0)));
}
