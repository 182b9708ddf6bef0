#pragma once
#include "world/objects/model_holder.h"
#include "world/objects/object_controller.h"
#include <optional>

class FurnitureData;

// The holder of a piece of furniture.
class FurnitureObject final : public ModelHolder {};

// A piece of furniture in the house. Number 0 is one that the player is placing: it takes no cells.
class FurnitureController final : public GridObjectController {
public:
    explicit FurnitureController(Ref<FurnitureData> data); // shows it
    ~FurnitureController() override;
    Ref<FurnitureData> Data;
    Ptr<FurnitureObject> Object; // null while it is not loaded

    void SetData(Ref<FurnitureData> data);
    void Spawn();
    void Despawn();
    void Relocate(GridPos pos, Blueprint::Direction direction); // and frees the cells that it had
    void EnsureModelLoaded();
    Ptr<SceneObject> GetSceneObject() const override;

    void UpdatePlacePhysics(bool floatingInPlaceMode, float floatingHeight);
    // Records it in the room's cells under its Placement, at its Data's height; nothing happens outdoors.
    void SetIndoorPlaceGrid();
    void RemoveIndoorPlaceGrid(); // from the cells where it is recorded, if any

    std::vector<Ref<FurnitureController>> FindLoadedCtrls() const; // those that stand on it, each once
    bool IsLoadedCtrlMyself() const;                               // it stands on another, or hangs

    void OnLoad();
    void OnPlace();
    void OnUnplace(); // its cells stay recorded
    void OnFree();

private:
    void OnChangeOverlayRenderMode(bool enabled) override;

    struct Record {
        GridRect cells;
        float height;
    };
    std::optional<Record> recorded;
};
