#pragma once
#include "world/construction/construction_controller.h"

class BuildingData;
class BuildingObject;

// The columns that the tables of all kinds of buildings have in common.
struct BuildingRow {
    int32_t id = 0;
    std::string exterior; // the model's name
    int bundleNumber = -1;
    Ref<Orvo::GrSize> area;
    Ref<Orvo::Vector2f> pivotOffset;
    bool hasRoom = false;

    template<class Row> static BuildingRow Of(const Row& row) {
        BuildingRow told{row.ID, row.Exterior, row.BundleNumber, row.Area, row.PivotOffset};
        if constexpr (requires { row.Interior; }) told.hasRoom = !row.Interior.empty();
        return told;
    }
};

// The outside of a building in the town. Each kind of building derives from BuildingKind.
class BuildingController : public ConstructionController {
public:
    ~BuildingController() override;
    Ptr<BuildingObject> Object; // null while the building isn't loaded, and while its scaffold rises

    // Replaces the building's data and ID, but not its position. `data` must be for the same kind of building.
    virtual void SetData(Ref<BuildingData> data);
    void ChangeBuildingObject(); // loads the building again, with the model and size of its current table row
    int32_t RefId() const override { return Row().id; }
    bool HasRoom() const { return Row().hasRoom; }
    ConstructionStyle Style() const override;
    BuildingBuildState& BuildState() const override;
    void OnLoad() override;

protected:
    BuildingController();
    // Called by the constructors of derived classes. Sets the data, the position and the area.
    void SetDataAndPlacement(Ref<BuildingData> data);

    virtual BuildingRow Row() const = 0;
    // Called when Object has been created, but before its model (the building or a scaffold) is loaded.
    virtual void OnHolderCreated() {}
    // Called when Object shows the finished building, unless the building grows out of its scaffold.
    virtual void OnBuildingShown() {}

    ModelRef Model() const override;
    const Construction* Progress() const override;
    Ptr<SceneObject> Group() const override;

private:
    Ptr<ModelHolder> CreateHolder() final;
    void OnHolderFreed() final { Object = nullptr; }
    Ref<BuildingData> building;
};

template<class DataType> class BuildingKind : public BuildingController {
public:
    Ref<DataType> Data; // shared with DataManager

    void SetData(Ref<BuildingData> data) final {
        Data = As<DataType>(data);
        BuildingController::SetData(std::move(data));
    }
};
