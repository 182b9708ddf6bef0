/*
 * The bridges, the crossing and the event store are brought up to date by calls from outside, each
 * of which reads the current state and may be repeated. The raft fleet, in contrast, is created
 * once, in Awake. For the flow of the water, GetWaterDirection takes the nearest segment of each
 * path from GetNearestInfoFromPath and keeps the nearest of them all.
 */
#include "world/scene/ground.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/tutorials/cutscene_manager.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "ui/framework/splines/spline_components.h"
#include "world/landmarks/train_station.h"
#include "world/scene/attach_template_instance.h"

COMPONENT(Ground, Component,
    (trainSocket, trainPlatformSocket, clipXRangeForTrain, trainStation, water, waterFlowPath, riverPath, seaPath,
        waterPath, bridgesBroken, bridgesUnbroken, bridgeMain, dock, pond, guildHouse, hotAirBalloon, orderBoard,
        roadShop, bingoBoard, fishguideBook, gacha, deliveryPot, callDweller, callDwellerOrder, fameStatue,
        achievementStatue, puzzleBoard, artifactMixer, socketEventStore, positionForAdvertLetter, positionForBrandPet,
        positionForFishingGuide, positionForInstallGuide))

static bool OwnerIsPermitted(Blueprint::PermitActionType action) {
    auto owner = DataManager::Instance().Resident;
    // Without resident data, the level counts as 0, so nothing that needs a higher level is
    // permitted.
    return (owner ? owner->Level : 0) >= BlueprintStorage::GetActionPermitLevel(action);
}

void Ground::Awake() {
    int mapType = GameManager->GetMapType();
    // Maps numbered 0 or below get no fleet, even with a dock.
    if (dock && mapType > 0)
        raftFleet = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::World, Format("RaftFleet{0}", mapType), object);
}

void Ground::ApplyLuminance(float pointLightValue, float glowValue) {
    LuminanceForPointLight = pointLightValue;
    LuminanceForGlowVfx = glowValue;
}

bool Ground::IsRailroadOpen() {
    auto& tutorials = CutsceneManager::Instance();
    bool awaitsTutorial = tutorials.HasTutorial() && tutorials.WillOpenRailroad();
    return OwnerIsPermitted(Blueprint::PermitActionType::RailroadCrossing) && !awaitsTutorial;
}

void Ground::UpdateBridge() {
    bool mended = OwnerIsPermitted(Blueprint::PermitActionType::Bridge);
    // One flag drives both lists, so broken and mended bridges are never active together.
    for (auto& bridge : bridgesBroken) bridge->SetActive(!mended);
    for (auto& bridge : bridgesUnbroken) bridge->SetActive(mended);
}

void Ground::UpdateRailroad() {
    if (trainStation) trainStation->UpdateRailroad(IsRailroadOpen());
}

void Ground::OnBeforeLoadingGrids() {
    UpdateBridge();
    UpdateRailroad();
}

void Ground::UpdateEventStore() {
    // Spawn checks its own condition and does nothing once it has succeeded, so this can be called
    // whenever the condition may have changed.
    if (socketEventStore) socketEventStore->Spawn();
}

std::optional<Ground::NearestOnPath> Ground::GetNearestInfoFromPath(const BezierSplineComponent& path, Vec3 target) {
    // Only the position of the path's object is added here, not its rotation or scale.
    const Vec3 origin = path.object->WorldPosition();
    std::optional<NearestOnPath> nearest;
    for (int segment = 0; segment < path.Spline->GetSegmentCount(); ++segment) {
        Vec3 start = origin + path.Spline->GetPosition(segment, 0),
             end = origin + path.Spline->GetPosition(segment, path.Spline->GetSegmentLength(segment));
        // Treats the segment as a straight line between its ends. On one from x = 0 to x = 10, a
        // target at x = 3 gives 0.3 and is measured from there. One at x = 12 gives 1.2, and the
        // segment is skipped instead of being measured from its end.
        float along = MathFunctions::GetNearestPointFactor(start, end, target);
        float square = SqrLength(Lerp(start, end, along) - target);
        if (along >= 0 && along <= 1 && (!nearest || square < nearest->squareDistance)) nearest = {segment, square};
    }
    return nearest;
}

Vec3 Ground::GetWaterDirection(Vec3 target) const {
    std::optional<float> nearestSquare;
    Vec3 direction;
    for (auto& path : waterFlowPath) {
        auto found = GetNearestInfoFromPath(*path, target);
        // If two paths are equally near, the earlier one in the list wins.
        if (!found || (nearestSquare && found->squareDistance >= *nearestSquare)) continue;
        nearestSquare = found->squareDistance;
        // The tangent at the segment's start stands for the whole segment, so the direction
        // changes in steps from one segment to the next.
        direction = Normalized(path->Spline->GetTangent(found->segment, 0));
    }
    return direction;
}
