/*
 * Fills the meshes of overlays on cells and sets their colours. Awake gives each overlay a new
 * mesh, and GenerateMesh or SetArea then replaces its contents, so Awake has to run first. Regions
 * choose their cells by testing the current town or room, while marks and previews take their
 * size, rectangle or list from the caller. Previews build the mesh first, then set the colour and
 * the answer of IsPlaceable and, on request, fit a collider to that mesh.
 */
#include "world/grid/grid_overlays.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "engine/render/atmosphere.h"
#include "engine/render/mesh_renderer.h"
#include "state/data_manager.h"
#include "world/grid/grid_meshes.h"
#include "world/grid/grid_system.h"
#include "world/grid/prop_grids.h"
#include "world/objects/go_helper.h"

FIELDS(GridRect, xMin, xMax, yMin, yMax)
COMPONENT(GridOverlay, Component)
COMPONENT(RegionGrid, GridOverlay, (gridAttribute))
COMPONENT(IndoorRegionGrid, GridOverlay)
COMPONENT(RanchRegionGrid, GridOverlay, (gridOccupant, gridRect))
COMPONENT(RecommendGrid, GridOverlay, (recommendColor))
COMPONENT(FocusGrid, GridOverlay)
COMPONENT(PlacementPreview, GridOverlay, (validColor, invalidColor))
COMPONENT(PlacementGrid, PlacementPreview)
COMPONENT(PlacementCubeGrid, PlacementPreview)
COMPONENT(PlacementHeightGrid, PlacementCubeGrid)

void GridOverlay::Awake() { Get<MeshFilter>()->mesh = New<Mesh>(); }

void GridOverlay::SetColor(Color color) { Get<MeshRenderer>()->OwnMaterial()->SetColor(Material::MainColor, color); }

// Snow and the green of the sky are multiplied, so both must be high: 0.8 and 0.9 give 0.72 and
// change the colour, while 0.8 and 0.3 give 0.24 and keep the current one.
void GridOverlay::AdaptColorToSnow() {
    const bool isGroundWhite = Atmosphere->snow * Atmosphere->sky.g > 0.5f; // false at night
    if (isGroundWhite) SetColor({0.2f, 0.45f, 0.7f, 0.4f});
}

Mesh& GridOverlay::OwnMesh() const { return *Get<MeshFilter>()->mesh; }

// ---- regions

static GridRect CellsOnScreen() { return GridSystem::Instance().GetCells(DataManager::Instance().IsOutdoor()); }

// The choice between town and room is made once per call, so all cells of a mesh come from the
// same grid. Coordinates without a cell are tested as a default cell.
static void CoverCells(Mesh& mesh, GridRect area, const Fn<bool(const Grid&)>& covers) {
    bool outdoor = DataManager::Instance().IsOutdoor();
    GridMeshes::Region(
        mesh, area, [&](int x, int y) { return covers(GridSystem::Instance().GetGridOrDefault(outdoor, x, y)); });
}

void RegionGrid::Start() {
    GenerateMesh(gridAttribute);
    AdaptColorToSnow();
}

// The mesh is a snapshot: cells that gain or lose the attribute or a site later only show after
// another call.
void RegionGrid::GenerateMesh(GridAttributes gridAttr) {
    CoverCells(OwnMesh(), CellsOnScreen(),
        [=](const Grid& cell) { return cell.TestGridAttribute(gridAttr) && !cell.TestOccupant(GridOccupants::Site); });
    // Applies pending pixel changes first, so that the texture handed to the material is current.
    GridSystem::Instance().UpdateOccupantTexture();
    Get<MeshRenderer>()->OwnMaterial()->SetTexture("_OccupantTex", GridSystem::Instance().OccupantTexture());
}

void IndoorRegionGrid::GenerateMesh() {
    CoverCells(
        OwnMesh(), CellsOnScreen(), [](const Grid& cell) { return cell.TestGridAttribute(GridAttributes::Movable); });
}

void RanchRegionGrid::Start() {
    GenerateMesh(gridOccupant, gridRect);
    AdaptColorToSnow();
}

// Works from its arguments and leaves the fields alone; those only supply the values for the mesh
// that Start builds.
void RanchRegionGrid::GenerateMesh(GridOccupants occupant, GridRect rect) {
    CoverCells(OwnMesh(), rect, [=](const Grid& cell) { return cell.TestOccupant(occupant); });
}

// ---- marks

void RecommendGrid::SetRecommendArea(GridRect rect, float height) {
    // IsInRectByPos tests positions against this rectangle.
    placeRect = rect;
    originHeight = height;
    SetArea(rect, height);
    SetColor(recommendColor);
}

void RecommendGrid::SetArea(GridRect rect, float height) { GridMeshes::Flat(OwnMesh(), rect, height); }

void FocusGrid::GenerateMesh(int w, int h) { GridMeshes::Frame(OwnMesh(), w, h); }

// ---- previews

void PlacementPreview::Awake() {
    GridOverlay::Awake();
    // The collider stays off until ShowPlaceability is called with useCollider.
    gridCollider->SetActive(false);
}

void PlacementPreview::ShowPlaceability(Color color, bool isPossible) {
    SetColor(color);
    isPlaceable = isPossible;
}

// Needs a finished mesh, because the collider takes its size and centre from the mesh bounds.
// Without useCollider the collider keeps its previous size and state.
void PlacementPreview::ShowPlaceability(bool placeable, bool useCollider) {
    ShowPlaceability(placeable ? validColor : invalidColor, placeable);
    if (!useCollider) return;
    auto box = gridCollider->Get<BoxCollider>();
    box->size = OwnMesh().LocalBounds().Size();
    box->center = OwnMesh().LocalBounds().Center();
    gridCollider->SetActive(true);
}

void PlacementPreview::DrawOnTop() {
    // The call needs somewhere to save the old layers. They are dropped here, because the preview
    // is never switched back.
    GOHelper::SavedLayers neverRestored;
    GOHelper::EnableOverlayRendering(object, neverRestored);
}

void PlacementGrid::Awake() {
    PlacementPreview::Awake();
    if (DataManager::Instance().IsOutdoor()) DrawOnTop();
}

void PlacementGrid::SetArea(GridRect placeRect, float height) { GridMeshes::Flat(OwnMesh(), placeRect, height); }

void PlacementGrid::SetArea(GridRect placeRect, float height, Color color, bool isPossible) {
    SetArea(placeRect, height);
    ShowPlaceability(color, isPossible);
}

void PlacementGrid::SetArea(GridRect placeRect, float height, bool placeable, bool useCollider) {
    SetArea(placeRect, height);
    ShowPlaceability(placeable, useCollider);
}

// Changes only the mesh and the colour; IsPlaceable keeps its last answer.
void PlacementGrid::ShowCells(const std::vector<GridPos>& cells, float height, bool free) {
    GridMeshes::Flat(OwnMesh(), cells, height);
    SetColor(free ? validColor : invalidColor);
}

void PlacementCubeGrid::Awake() {
    PlacementPreview::Awake();
    DrawOnTop(); // even over the object being placed, because it may fill the whole box
}

void PlacementCubeGrid::SetArea(GridRect placeRect, float depth, float height) {
    GridMeshes::Box(OwnMesh(), placeRect, depth, height);
}

void PlacementCubeGrid::SetArea(GridRect placeRect, float depth, float height, Color color, bool isPossible) {
    SetArea(placeRect, depth, height);
    ShowPlaceability(color, isPossible);
}

// The mesh has to come first so that the collider spans the new box: a depth of 2 at height 1
// gives a collider that is 2 high with its centre at 2.
void PlacementCubeGrid::SetArea(GridRect placeRect, float depth, float height, bool placeable, bool useCollider) {
    SetArea(placeRect, depth, height);
    ShowPlaceability(placeable, useCollider);
}
