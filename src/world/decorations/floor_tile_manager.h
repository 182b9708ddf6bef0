#pragma once
#include "world/decorations/artifact_manager.h"
#include "world/decorations/floor_tile_controller.h"
#include <map>

// The floors, fences and waterways of the area on screen. Whoever changes their cells has them look at their neighbours
// again.
class FloorTileManager final : public ManagerBase<FloorTileManager, ArtifactManager<FloorTileController>> {
public:
    using Shapes = std::map<int, Ref<Mesh>>; // by their number
    FloorTileManager();
    ~FloorTileManager() override;

    void ChangeFloorGrid(Blueprint::ArtifactType artifactType);
    void ChangeAllFloorGrid();

    // The row's template has a child for each shape, named 01, 02 ..., whose parts become one mesh. It is read once a
    // town; one that is missing has no shapes.
    const Shapes& PreloadTemplate(const Blueprint::Artifact& row);

    void UnloadTown(bool switchTown) override;

private:
    void ResetPhysics() override;

    std::map<int32_t, Shapes> templates; // by the row's id
};
