#pragma once
#include "world/construction/construction_controller.h"

class BuildingData;
class BuildingObject;

// What the rows of all kinds of buildings tell.
struct BuildingRow {
    int32_t id = 0;
    std::string exterior; // the model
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

// A building of the town, from outside. The kinds derive from BuildingKind.
class BuildingController : public ConstructionController {
public:
    ~BuildingController() override;
    Ptr<BuildingObject> Object; // null while it is not loaded, and while its scaffold rises

    virtual void SetData(Ref<BuildingData> data); // of its kind; takes its id, but not its place
    void ChangeBuildingObject();                  // loads it anew, on the area that its row has now
    int32_t RefId() const override { return Row().id; }
    bool HasRoom() const { return Row().hasRoom; }
    ConstructionStyle Style() const override;
    BuildingBuildState& BuildState() const override;
    void OnLoad() override;

protected:
    BuildingController();
    void StandWhereTold(Ref<BuildingData> data); // for the kind's constructor: SetData, and the place and area

    virtual BuildingRow Row() const = 0;
    virtual void OnHolderCreated() {} // Object stands; what it will show is not settled yet
    virtual void OnStanding() {}      // Object shows the finished building, and not for its completion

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
