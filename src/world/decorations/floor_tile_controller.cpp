/*
 * Shows a floor, fence or waterway as one of several shapes that join it to its neighbours. When a
 * tile is placed, SetFloorAttr asks the GridSystem for a shape number and a direction. ShowShape
 * then looks up the mesh among the shapes that the FloorTileManager shares between tiles, and the
 * holder displays it.
 */
#include "world/decorations/floor_tile_controller.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/math/math_functions.h"
#include "protocol/artifact.h"
#include "protocol/town.h"
#include "state/production/artifact_data.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/grid/grid_system.h"

COMPONENT(FloorTileObject, ModelHolder)

void FloorTileObject::SetFloorIndex(int floorIndex, Blueprint::Direction dir, Ref<Mesh> mesh) {
    shownIndex = floorIndex;
    shownDirection = dir;
    shape->Get<MeshFilter>()->mesh = mesh;
    shape->SetAngles({0, MathFunctions::GetAngleFromDirection(dir), 0});
}

void FloorTileObject::OnEnterOverlayRenderMode() { // doesn't call the base function, because there is no model
    GOHelper::EnableOverlayRendering(object, originalLayers);
}

namespace {
struct TileType {
    const char* holder;
    GridOccupants occupant;

    // Any other type throws while the controller is being constructed, so no tile can exist for
    // it.
    static TileType Of(const ArtifactData& data) {
        switch (data.ArtifactRef->Type) {
        case Blueprint::ArtifactType::FloorTile: return {"+FT", GridOccupants::FloorTile};
        case Blueprint::ArtifactType::Fence: return {"+FC", GridOccupants::Fence};
        case Blueprint::ArtifactType::Waterway: return {"+FW", GridOccupants::WaterWay};
        default: throw std::invalid_argument("Unknown artifact type");
        }
    }
};
}

FloorTileController::FloorTileController(Ref<ArtifactData> data)
    : ProductionController(data, data->ArtifactRef, TileType::Of(*data).occupant) {}

int32_t FloorTileController::RefId() const { return Data->ArtifactRef->ID; }

Ptr<ModelHolder> FloorTileController::CreateHolder() {
    constexpr int Alone = 1;
    NewObject(ModelKinds::floorTile, TileType::Of(*Data).holder);
    // The holder starts with the shape for a lone tile, so that it has a mesh before SetFloorAttr
    // has chosen one.
    ShowShape(Alone, Blueprint::Direction::South);
    return Object;
}

void FloorTileController::OnPlace() {
    Placement.SetDirection(Blueprint::Direction::South); // only the tile's shape is turned, not the tile itself
    ThingController::OnPlace();
    // A preview has number 0 and isn't joined to its neighbours here.
    if (ID().No != 0) SetFloorAttr();
}

void FloorTileController::SetFloorAttr() {
    auto& grids = GridSystem::Instance();
    auto [x, y] = Placement.GridPos;
    int size = Placement.AreaSize->Width;
    auto type = Data->ArtifactRef->Type;
    // The check for fences takes no size, whereas the other two also get the width of the tile's
    // area.
    auto piece = type == Blueprint::ArtifactType::Fence      ? grids.CheckNearFenceGrid(/*outdoor=*/true, x, y)
                      : type == Blueprint::ArtifactType::Waterway ? grids.CheckNearWaterGrid(/*outdoor=*/true, x, y, size)
                                                                  : grids.CheckNearFloorGrid(/*outdoor=*/true, x, y, size);
    ShowShape(piece.selectedNo, piece.selectedDir);
}

void FloorTileController::ShowShape(int shapeNo, Blueprint::Direction direction) {
    // The first tile of a row makes the manager load the template. The holder may not exist yet
    // when the shape is chosen, hence the test of Object.
    auto mesh = At(FloorTileManager::Instance().PreloadTemplate(*Data->ArtifactRef), shapeNo);
    if (Object && mesh) Object->SetFloorIndex(shapeNo, direction, mesh);
}
