// Decides where the player starts in a scene of the town, or whether the player arrives by train.
#include "characters/agents/agent_data.h"
#include "characters/movement/spawn_points.h"
#include "characters/players/player_character.h"
#include "core/events/scene_changed_event_args.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "features/tutorials/cutscene_manager.h"
#include "features/tutorials/tutorial_base.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/session/warp_context.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"

namespace {
using Arrival = PlayerCharacter::Arrival;

// Returns OnFoot even for an empty spawnPoint; that case is left to MoveToSpawnPoint.
Arrival ArriveAt(AvatarData& avatar, std::optional<Pose> spawnPoint) {
    SceneHelper::MoveToSpawnPoint(avatar.Position, spawnPoint, avatar.PositionAsFollower);
    return Arrival::OnFoot;
}

// `place` is a logic position: its y runs along the ground and corresponds to z in world space.
// The height is found by a ray cast, so the ground must already be in the scene.
Arrival ArriveAt(AvatarData& avatar, Vec2 place, float angle) {
    auto& position = avatar.Position;
    position.x = place.x;
    position.y = place.y;
    position.height =
        MathFunctions::GetRaycastHeightByLogicPos(position.IsOutdoor(), place, LayerDef::maskForGroundHeight);
    position.angle = angle;
    return Arrival::OnFoot;
}

bool CanStandAt(bool isOutdoor, Vec2 place) {
    // A place outside the grid has no cell and counts as not walkable.
    auto* cell = GridSystem::Instance().GetGrid(isOutdoor, GridPos(place));
    return cell && cell->TestGridAttribute(GridAttributes::Walkable);
}

std::optional<Pose> EntryOf(InstanceID buildingID) {
    return SceneHelper::GetOutdoorSpawnPoint(OutdoorSpawnPoint::PointType::BuildingEntry, buildingID);
}

Arrival ArriveAtRoadShop(AvatarData& avatar) {
    Vec3 shop = GameManager->Scene->GetGround()->roadShop->WorldPosition();
    Vec2 counter{shop.x, shop.z};
    // Stands 3 in front of the shop along z and up to 2 to either side, facing it. For a shop at x
    // 10, z 20 and a random value of -1, the place is (9, 23).
    Vec2 place = counter + Vec2{Random::Range(-2.f, 2.f), 3};
    // This path returns before the saved location would be consumed, so it is dropped here;
    // otherwise a later scene would use it.
    avatar.SpawnLoc = nullptr;
    return ArriveAt(avatar, place, MathFunctions::GetTargetAngle(place, counter));
}

bool CanTutorialContinueHere() { // indoors, only the house's own tutorial can
    if (DataManager::Instance().IsOutdoor()) return true;
    auto& tutorials = CutsceneManager::Instance();
    auto row = tutorials.GetTutorialRef(tutorials.GetHasTutorialScene());
    // The row is null if there is no matching tutorial, which counts as no.
    return DataManager::Instance().IsInHome() && row && row->Name == "House";
}

// Without a tutorial scene, the player starts at the origin. Without a spawn point, or in somebody
// else's town, the train brings the player. Otherwise the tutorial's spawn point is used.
Arrival ArriveForTutorial(AvatarData& avatar) {
    auto tutorial = CutsceneManager::Instance().GetHasTutorialScene();
    if (!tutorial) return ArriveAt(avatar, Vec2(), /*angle=*/0);
    auto point = tutorial->GetPlayerSpawnPointOnGameStart();
    if (!point || !DataManager::Instance().IsInMyTown()) {
        avatar.SpawnLoc = nullptr;
        return Arrival::ByTrain;
    }
    // Outdoors, a position in the tutorial's table row replaces that of the spawn point, but the
    // angles stay. The row's Y becomes z: (12, 7) turns into (12, 0, 7).
    if (auto place = CutsceneManager::Instance().GetTutorialRef(tutorial)->Position;
        place && avatar.Position.IsOutdoor())
        point->position = {float(place->X), 0, float(place->Y)};
    return ArriveAt(avatar, point);
}

// The type of targetPos decides: a building leads to the entry of that shop, and a plain position
// to the platform. The coordinates of the plain position aren't read, only the angle is kept. If
// the platform's cell isn't walkable, or for other target types, the player comes by train.
Arrival ArriveAtOutdoorLocation(AvatarData& avatar, const AgentLocation& location) {
    const Vec2 platform{-16, -25}; // players who left the game outdoors start here, without waiting for a train
    if (auto shop = As<Reactive::TargetBuilding>(location.targetPos))
        return ArriveAt(avatar, EntryOf({IdentifierType::Shop, shop->instanceID}));
    if (As<Reactive::TargetPos>(location.targetPos) && CanStandAt(/*isOutdoor=*/true, platform))
        return ArriveAt(avatar, platform, location.targetAngle);
    return Arrival::ByTrain;
}

Arrival ArriveAtIndoorLocation(AvatarData& avatar, const AgentLocation& location) {
    auto place = As<Reactive::TargetPos>(location.targetPos);
    // The saved place counts only while its cell is walkable. If it isn't, or if the target isn't
    // a plain position, the room's spawn point is used.
    if (place && CanStandAt(/*isOutdoor=*/false, ToEngineVector2(place)))
        return ArriveAt(avatar, ToEngineVector2(place), location.targetAngle);
    return ArriveAt(avatar, SceneHelper::GetIndoorSpawnPoint());
}

Pose SomewhereOnThePlatform() {
    auto stop = GameManager->Scene->GetGround()->trainSocket;
    // The offset follows the world axes and isn't turned with the stop: up to 1.1 either way in x
    // and 2 to 5 in z.
    Vec3 beside{Random::Range(-1.1f, 1.1f), 0, Random::Range(2.f, 5.f)};
    return {stop->WorldPosition() + beside, stop->WorldAngles()};
}

bool IsLemurGameOn() {
    auto town = DataManager::Instance().Town;
    auto game = town->LemurGame;
    return town->IsMainArea() && game && game->HasUIState(game->GetStateFromTime());
}

Pose SomewhereNearTheClover() {
    GridPos clover = LemurGameData::CloverPos();
    GridPos cell(clover.gridX + Random::Range(-4, 4), clover.gridY + Random::Range(-4, 4));
    // A Pose holds world coordinates, so the cell has to be converted first.
    return {MathFunctions::GetWorldPhysicPosByGridPos(/*isOutdoor=*/true, cell, /*logic_height=*/0), {}};
}

Arrival ArriveOutdoors(AvatarData& avatar, const TownSceneChangedEventArgs& args) {
    auto scene = DataManager::Instance().GetWorldScene();
    // The previous building matters only if the player was in this same town before, because its
    // ID is looked up among the entries here.
    bool isSameTown = args.prevTownID == scene->TownID && args.prevTownRefID == scene->TownRefID;
    if (isSameTown && args.prevBuildingID != InstanceID::InvalidID) {
        auto door = EntryOf(args.prevBuildingID);
        // A player who leaves a building appears at its entry, or on the platform if no entry is
        // found for it.
        return ArriveAt(avatar, door ? *door : SomewhereOnThePlatform());
    }
    return IsLemurGameOn() ? ArriveAt(avatar, SomewhereNearTheClover()) : Arrival::ByTrain;
}
}

// The first rule that matches wins, so the order matters: an inactive warp, the road shop, a
// tutorial, a position that was already set, a saved location, and finally the default for indoors
// or outdoors.
Arrival PlayerCharacter::UpdatePositionDataAtBeginningScene(
    Ref<AvatarData> avatarData, Ref<SceneChangedEventArgs> args) {
    auto& data = DataManager::Instance();
    auto& avatar = *avatarData;
    if (avatar.WarpCtx && !avatar.WarpCtx->playerActive) return Arrival::Absent;
    if (As<WarpToOpenRoadShop>(avatar.WarpCtx)) return ArriveAtRoadShop(avatar);
    if (UIManager::Instance().HasTutorial() && CanTutorialContinueHere()) return ArriveForTutorial(avatar);

    bool belongsHere = SceneHelper::IsInThisScene(avatar.Position);
    if (avatar.PositionChanged) {
        // A position that was set beforehand is kept as it is. If it belongs to another scene, the
        // flag stays true, so that the position is still honoured when that scene is prepared.
        avatar.PositionChanged = !belongsHere;
        return belongsHere ? Arrival::OnFoot : Arrival::Absent;
    }
    // Taking the location also clears it, so it is used for one arrival only.
    if (auto location = std::exchange(avatar.SpawnLoc, nullptr))
        return location->indoor ? ArriveAtIndoorLocation(avatar, *location)
                                : ArriveAtOutdoorLocation(avatar, *location);
    if (!data.IsOutdoor()) return belongsHere ? ArriveAt(avatar, SceneHelper::GetIndoorSpawnPoint()) : Arrival::Absent;
    // Outdoors, args must be a TownSceneChangedEventArgs, because ArriveOutdoors reads the
    // previous town and building from it.
    return avatar.Position.IsOutdoor() ? ArriveOutdoors(avatar, *As<TownSceneChangedEventArgs>(args)) : Arrival::Absent;
}
