#pragma once
#include "world/decorations/field_deco_controller.h"

class Mesh;

// A tile doesn't have its own model. Its holder shows one of the shapes shared by all tiles with the same table row.
class FloorTileObject final : public ModelHolder {
public:
    void SetFloorIndex(int floorIndex, Blueprint::Direction dir, Ref<Mesh> mesh);
    int FloorIndex() const { return shownIndex; }
    Blueprint::Direction FloorDirection() const { return shownDirection; }

    void Start() override { // doesn't call ModelHolder::Start, which would load a model
        OverlayObject::Start();
    }

private:
    void OnEnterOverlayRenderMode() override;

    Child<SceneObject> shape{"Shape"};
    int shownIndex = 0;
    Blueprint::Direction shownDirection = {};
};

// A piece of floor, fence or waterway. It takes the shape that joins it to the neighbours of its type.
class FloorTileController final : public ProductionController<ArtifactData, FloorTileObject> {
public:
    explicit FloorTileController(Ref<ArtifactData> data);
    int32_t RefId() const override;

    // Chooses the shape that fits the current neighbours. If the template doesn't have it, nothing changes.
    void SetFloorAttr();
    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override { return {}; }
    void ShowShape(int shapeNo, Blueprint::Direction direction);
};
