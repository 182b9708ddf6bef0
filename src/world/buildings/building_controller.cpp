/*
 * Connects a building's data and table row with its place on the grid and its model. Size, model
 * and room are read from Row() each time, while Placement keeps the size last applied, so a change
 * of row takes effect only through ChangeBuildingObject.
 */
#include "world/buildings/building_controller.h"
#include "core/game/game_manager.h"
#include "protocol/town.h"
#include "state/town/building_data.h"
#include "world/buildings/building_object.h"
#include "world/cached_scene_objects.h"

BuildingController::BuildingController() : ConstructionController(GridOccupants::Building) {}
BuildingController::~BuildingController() = default;

void BuildingController::SetData(Ref<BuildingData> data) {
    SetID(data->BuildingId);
    building = data;
}

void BuildingController::SetDataAndPlacement(Ref<BuildingData> data) {
    // Must come first: Row() reads the Data that the derived SetData fills in.
    SetData(data);
    Placement = PlacementData(/*isOutdoor=*/true, data->LocalGridPos, data->Direction);
    Placement.SetSizeOffset(Row().area, Row().pivotOffset);
}

void BuildingController::ChangeBuildingObject() {
    // Placement still has the old size here. Going from 4x4 to 5x4 frees the old cells, which must
    // happen before SetSizeOffset overwrites that size.
    if (Row().area->Width != Placement.AreaSize->Width || Row().area->Height != Placement.AreaSize->Height)
        OnUnplace(); // frees the cells of the old area
    Placement.SetSizeOffset(Row().area, Row().pivotOffset);
    Rebuild();
}

ConstructionStyle BuildingController::Style() const { return ConstructionStyle::OfBuilding(*Placement.AreaSize); }

BuildingBuildState& BuildingController::BuildState() const { return building->BuildState; }

// Null for data that isn't a Construction.
const Construction* BuildingController::Progress() const { return dynamic_cast<const Construction*>(building.get()); }

Ptr<SceneObject> BuildingController::Group() const { return GameManager->Scene->BuildingGroup; }

ModelRef BuildingController::Model() const {
    auto row = Row();
    return {.kind = ModelKinds::building, .name = row.exterior, .bundleNumber = row.bundleNumber, .asyncLoad = true};
}

Ptr<ModelHolder> BuildingController::CreateHolder() {
    Object = NewHolder<BuildingObject>(ModelKinds::building, "+Building");
    OnHolderCreated();
    return Object;
}

void BuildingController::OnLoad() {
    ConstructionController::OnLoad();
    if (!Object) return;
    bool isWorkedOn = !GetLemurs().empty() && ID().Type != IdentifierType::SlotBuilding;
    // A scaffold needs the socket's points only for its workers, a finished building only for its
    // room.
    if (Object->ShowsScaffold() ? isWorkedOn : Row().hasRoom) Object->LoadSocketObject();
    bool isAtRest = BuildState() == BuildingBuildState::NONE || BuildState() == BuildingBuildState::FIRSTPLACE;
    if (isAtRest && IsFinished()) OnBuildingShown();
}
