/*
 * Shows one piece of furniture and keeps the room's grid in step with it. Spawn loads the object
 * and places it, Relocate moves it, and Despawn undoes both steps. Placement says where the piece
 * belongs, Data says what it is and how high it stands, and recorded remembers which cells were
 * really marked. The cells are freed from that record, so later changes to Placement or to the
 * height can't leave marks behind. FindLoadedCtrls reads the same grid to find out what stands on
 * the piece.
 */
#include "world/interiors/furniture_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_manager.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"

COMPONENT(FurnitureObject, ModelHolder)

FurnitureController::FurnitureController(Ref<FurnitureData> data) {
    // The ID and Placement must be set before Spawn, which gives the ID to the object, positions
    // it and marks its cells.
    SetData(data);
    auto& row = *data->FurnitureRef;
    Placement = PlacementData(/*isOutdoor=*/false, data->GridPos, data->Direction);
    Placement.SetSizeOffset(int(row.Area->X), int(row.Area->Y), row.PivotOffset->X, row.PivotOffset->Y);
    Spawn();
}

FurnitureController::~FurnitureController() = default;

// Call this only while no cells are recorded. RemoveIndoorPlaceGrid frees cells under the ID that
// the piece has at that moment, which would no longer be the one they were marked with.
void FurnitureController::SetData(Ref<FurnitureData> data) {
    SetID(data->FurnitureID);
    Data = data;
}

Ptr<SceneObject> FurnitureController::GetSceneObject() const { return Object ? Object->object : nullptr; }

void FurnitureController::Spawn() {
    if (!Loaded) OnLoad();
    OnPlace();
}

void FurnitureController::Despawn() {
    OnUnplace();
    // This has to happen before OnFree, which clears Object. Without the object, UnsetGridOccupied
    // would be skipped and the floor would go on blocking characters.
    RemoveIndoorPlaceGrid();
    OnFree();
}

void FurnitureController::Relocate(GridPos pos, Blueprint::Direction direction) {
    // OnUnplace resets Placed. Otherwise OnPlace would return early and the new cells would stay
    // unmarked. The old cells are freed while the object still stands on them.
    OnUnplace();
    RemoveIndoorPlaceGrid();
    Placement.SetGridPos(pos);
    Placement.SetDirection(direction);
    OnPlace();
}

void FurnitureController::OnLoad() {
    auto& row = *Data->FurnitureRef;
    auto holder = ResourceHelper::CreateFurniture(-1, 0, "+Prop", GameManager->Scene->IndoorPropGroup);
    holder->GetOrAdd<Identity>()->Set(ControllerID, row.ID);
    holder->GetOrAdd<TraitTouchable>();
    Object = holder->GetOrAdd<FurnitureObject>();
    Object->SetResourceInfo(
        {.kind = ModelKinds::furniture, .name = row.Name, .id = row.ID, .bundleNumber = row.BundleNumber});
    Loaded = true;
}

void FurnitureController::OnPlace() {
    // Positioning comes first, so that the object doesn't appear at its previous place. It is
    // repeated even if the piece is already placed.
    UpdatePlacePhysics(/*floatingInPlaceMode=*/false, Data->PlaceHeight);
    if (Object) Object->SetActive(true);
    // A new piece with the number 0 is shown but never counts as placed, so it leaves the grid
    // alone here.
    if (ID().No == 0 || Placed) return;
    Placed = true;
    SetIndoorPlaceGrid();
}

void FurnitureController::OnUnplace() {
    if (Object) Object->SetActive(false);
    Placed = false;
}

void FurnitureController::OnFree() {
    // Object is already null when Free runs, so nothing that Free sets off can reach the object
    // through this controller.
    if (Object) std::exchange(Object, nullptr)->Free();
    Loaded = false;
}

void FurnitureController::EnsureModelLoaded() {
    if (Object) Object->EnsureModelLoaded();
}

void FurnitureController::OnChangeOverlayRenderMode(bool enabled) {
    if (Object) Object->SetOverlayRenderMode(enabled);
}

void FurnitureController::UpdatePlacePhysics(bool floatingInPlaceMode, float floatingHeight) {
    if (!Object) return;
    Object->isOutdoor = Placement.IsOutdoor;
    Object->useGravity = false;
    Object->SetPosition(floatingInPlaceMode ? Placement.PlacePos : Placement.GetLogicPos());
    Object->SetHeight(floatingHeight);
    Object->SetDirection(Placement.Direction);
    // Comes last, so that the physics sees the new position, height and direction together.
    Object->ForceUpdatePhysics();
}

// ---- the room's cells

void FurnitureController::SetIndoorPlaceGrid() {
    if (DataManager::Instance().IsOutdoor()) return;
    // Frees the cells of an earlier call, whose record the next line overwrites.
    RemoveIndoorPlaceGrid();
    recorded = {.cells = Placement.Cells(), .height = Data->PlaceHeight};
    // Only pieces on the floor block characters. If one on a table did, too, removing it would free the table's cells.
    if (Object && recorded->height == 0) Object->SetGridOccupied();
    GridSystem::Instance().SetIndoorPlaceGridAttr(
        ID(), recorded->cells, Data->ObjHeight(), recorded->height, Data->FurnitureRef->Placement);
}

void FurnitureController::RemoveIndoorPlaceGrid() {
    // Taking the record out makes a second call harmless. Outdoors the record is dropped too, but
    // the grid isn't touched.
    auto record = std::exchange(recorded, std::nullopt);
    if (!record || DataManager::Instance().IsOutdoor()) return;
    if (Object && record->height == 0) Object->UnsetGridOccupied();
    GridSystem::Instance().RemoveIndoorPlaceGridAttr(
        ID(), record->cells, Data->ObjHeight(), record->height, Data->FurnitureRef->Placement);
}

bool FurnitureController::IsLoadedCtrlMyself() const { return Data->PlaceHeight > 0; }

std::vector<Ref<FurnitureController>> FurnitureController::FindLoadedCtrls() const {
    constexpr int16_t surface = 2, onWall = 3, inTheAir = 6; // placement types
    std::vector<Ref<FurnitureController>> found;
    const bool isNew = ID().No == 0; // the player hasn't put it down yet, so whatever is there stands on another piece
    if (isNew || Data->FurnitureRef->Placement != surface) return found;
    // The cells list whatever covers them, at any height: this piece, things on it, and things on
    // those.
    for (auto* cell : GridSystem::Instance().FindIncludeGrids(Placement.Cells()))
        for (auto& taken : cell->GridObjAttibute()) {
            auto other = At(FurnitureManager::Instance().Ctrls, taken.propId);
            // The height test drops this piece itself and anything level with it or below. The
            // count is needed because a lamp that covers two cells of a table turns up once in
            // each.
            if (!other || other->Data->PlaceHeight <= Data->PlaceHeight || std::ranges::count(found, other)) continue;
            // Things on a wall or in the air may share the cells and be higher, but they don't
            // rest on this piece.
            if (taken.placementType != onWall && taken.placementType != inTheAir) found.push_back(other);
        }
    return found;
}
