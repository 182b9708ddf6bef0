#pragma once
#include "world/decorations/artifact_manager.h"
#include "world/decorations/floor_tile_controller.h"
#include <map>

// The floors, fences and waterways of the area on screen. Call ChangeFloorGrid or ChangeAllFloorGrid after a change to
// their cells, so that they take the shapes that fit.
class FloorTileManager final : public ManagerBase<FloorTileManager, ArtifactManager<FloorTileController>> {
public:
    using Shapes = std::map<int, Ref<Mesh>>; // keyed by shape number
    FloorTileManager();
    ~FloorTileManager() override;

    void ChangeFloorGrid(Blueprint::ArtifactType artifactType);
    void ChangeAllFloorGrid();

    // Returns the shapes of the row's template. The template has a child for each shape, named 01, 02 ..., whose parts
    // become one mesh. It is read once for each town. If it is missing, there are no shapes.
    const Shapes& PreloadTemplate(const Blueprint::Artifact& row);

    void UnloadTown(bool switchTown) override;

private:
    void ResetPhysics() override;

    std::map<int32_t, Shapes> templates; // keyed by row ID
};
