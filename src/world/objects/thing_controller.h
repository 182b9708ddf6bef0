// The base of all things with a model that the player places outdoors. It handles their position, cells, overlay and
// light, and frees them. docs/things.md describes all the classes of a kind.
#pragma once
#include "core/resources/model_ref.h"
#include "world/grid/grid.h"
#include "world/objects/outdoor_grid_object_controller.h"

class FieldObject;
class ModelHolder;

class ThingController : public OutdoorGridObjectController {
public:
    Ptr<SceneObject> GetSceneObject() const override; // the ModelHolder's object
    virtual int32_t RefId() const = 0;                // the ID of the thing's table row

    // These functions do nothing while the thing isn't loaded.
    void EnsureModelLoaded();
    void ApplyLuminance(float pointLightValue, float glowValue);
    void UpdatePhysics(bool floatingInPlaceMode) override;

    // Overrides must call the base function, except an OnLoad that loads a different model.
    void OnLoad() override;
    void OnFree() override;
    void OnPlace() override;
    void OnUnplace() override;

protected:
    explicit ThingController(GridOccupants occupant) : occupant(occupant) {} // `occupant` marks the thing's cells

    // Each kind implements these functions:
    virtual Ptr<ModelHolder> CreateHolder() = 0; // implement this with NewHolder
    virtual ModelRef Model() const = 0;

    // Creates an object from the template `name`, such as "+Farm", with a T and an Identity that follows ControllerID.
    template<class T> Ptr<T> NewHolder(ModelKind kind, const std::string& name) {
        return NewHolderObject(kind, name)->template GetOrAdd<T>();
    }
    virtual Ptr<SceneObject> Group() const; // the parent of the thing's scene objects
    Ptr<ModelHolder> Holder() const { return holder; }
    void LoadHolder(ModelRef shown); // like OnLoad, but with a different model
    void MoveToPlacement(FieldObject& thing, bool floatingInPlaceMode) const;

    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;
    void OnChangeOverlayRenderMode(bool enabled) override;
    virtual void OnHolderFreed() {}

private:
    Ptr<SceneObject> NewHolderObject(ModelKind kind, const std::string& name);

    const GridOccupants occupant;
    Ptr<ModelHolder> holder;
    bool cellsTaken = false; // the thing occupies its cells; unlike Placed, false while the player is holding it
};

// Returns the direction that a thing faces. Kinds that can't be turned face South.
template<class DataType> Blueprint::Direction DirectionOf(const DataType& data) {
    if constexpr (requires { data.Direction; })
        return data.Direction;
    else
        return Blueprint::Direction::South;
}

// A ThingController with its kind's data and scene object. Each kind also needs `InstanceID IdOf(const DataType&)`.
template<class DataType, class ObjectType, class Base = ThingController> class ProductionController : public Base {
public:
    using ModelData = DataType;
    Ref<DataType> Data;     // shared with DataManager
    Ptr<ObjectType> Object; // the component on the thing's holder; null while there is no holder

    void SetData(Ref<DataType> data) { // also changes the ID, but not the Placement
        this->SetID(IdOf(*data));
        Data = std::move(data);
    }

protected:
    // Takes the position from `data`, and the size and pivot from the row's Area and PivotOffset.
    template<class Row>
    ProductionController(Ref<DataType> data, Ref<Row> row, GridOccupants occupant) : Base(occupant) {
        SetData(data);
        this->Placement = PlacementData(/*isOutdoor=*/true, data->GridPos, DirectionOf(*data));
        this->Placement.SetSizeOffset(row->Area, row->PivotOffset);
    }

    // Creates Object. Use this in CreateHolder.
    Ptr<ObjectType> NewObject(ModelKind kind, const std::string& holderName) {
        return Object = this->template NewHolder<ObjectType>(kind, holderName);
    }

private:
    void OnHolderFreed() final { Object = nullptr; }
};
