#pragma once
#include "world/objects/model_holder.h"
#include "world/objects/object_controller.h"
#include <optional>

class FurnitureData;

// Holds the model of a piece of furniture.
class FurnitureObject final : public ModelHolder {};

// A piece of furniture in the house. A new piece that the player is placing has the number 0, and occupies no cells.
class FurnitureController final : public GridObjectController {
public:
    explicit FurnitureController(Ref<FurnitureData> data); // also shows the piece
    ~FurnitureController() override;
    Ref<FurnitureData> Data;
    Ptr<FurnitureObject> Object; // null while the piece isn't loaded

    void SetData(Ref<FurnitureData> data);
    void Spawn();
    void Despawn();
    void Relocate(GridPos pos, Blueprint::Direction direction); // also frees the piece's previous cells
    void EnsureModelLoaded();
    Ptr<SceneObject> GetSceneObject() const override;

    void UpdatePlacePhysics(bool floatingInPlaceMode, float floatingHeight);
    // Marks the room's cells that Placement covers as occupied, at the height in Data. Does nothing outdoors.
    void SetIndoorPlaceGrid();
    void RemoveIndoorPlaceGrid(); // frees the cells that SetIndoorPlaceGrid marked, if any

    std::vector<Ref<FurnitureController>> FindLoadedCtrls() const; // the pieces on top of this one, each listed once
    bool IsLoadedCtrlMyself() const;                               // whether this piece stands on another one or hangs

    void OnLoad();
    void OnPlace();
    void OnUnplace(); // hides the piece, but doesn't free its cells
    void OnFree();

private:
    void OnChangeOverlayRenderMode(bool enabled) override;

    struct Record {
        GridRect cells;
        float height;
    };
    std::optional<Record> recorded;
};
