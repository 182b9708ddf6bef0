// What all things share that the player places outdoors and that have a model: seating, cells, overlay, light, freeing.
// docs/things.md shows a whole kind.
#pragma once
#include "core/resources/model_ref.h"
#include "world/grid/grid.h"
#include "world/objects/outdoor_grid_object_controller.h"

class FieldObject;
class ModelHolder;

class ThingController : public OutdoorGridObjectController {
public:
    Ptr<SceneObject> GetSceneObject() const override; // its holder
    virtual int32_t RefId() const = 0;                // the id of its row

    // These do nothing while it is not loaded.
    void EnsureModelLoaded();
    void ApplyLuminance(float pointLightValue, float glowValue);
    void UpdatePhysics(bool floatingInPlaceMode) override;

    // A kind that adds to one of these calls the base.
    void OnLoad() override;
    void OnFree() override;
    void OnPlace() override;
    void OnUnplace() override;

protected:
    explicit ThingController(GridOccupants occupant) : occupant(occupant) {} // what it marks its cells with

    // What each kind says:
    virtual Ptr<ModelHolder> CreateHolder() = 0; // made by NewHolder
    virtual ModelRef Model() const = 0;

    // An object of the template, such as "+Farm", with a T, and an Identity that follows this controller's.
    template<class T> Ptr<T> NewHolder(ModelKind kind, const std::string& name) {
        return NewHolderObject(kind, name)->template GetOrAdd<T>();
    }
    virtual Ptr<SceneObject> Group() const; // below which its objects stand
    Ptr<ModelHolder> Holder() const { return holder; }
    void LoadHolder(ModelRef shown); // what OnLoad does, with another model than its own
    void Seat(FieldObject& thing, bool floatingInPlaceMode) const;

    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;
    void OnChangeOverlayRenderMode(bool enabled) override;
    virtual void OnHolderFreed() {}

private:
    Ptr<SceneObject> NewHolderObject(ModelKind kind, const std::string& name);

    const GridOccupants occupant;
    Ptr<ModelHolder> holder;
    bool cellsTaken = false; // unlike Placed, false while the player has picked it up
};

// Where the model of a placed thing faces; South for the kinds that can't be turned.
template<class DataType> Blueprint::Direction DirectionOf(const DataType& data) {
    if constexpr (requires { data.Direction; })
        return data.Direction;
    else
        return Blueprint::Direction::South;
}

// A ThingController that knows the classes of its kind. Beside the kind stands `InstanceID IdOf(const DataType&)`.
template<class DataType, class ObjectType, class Base = ThingController> class ProductionController : public Base {
public:
    using ModelData = DataType;
    Ref<DataType> Data;     // shared with DataManager
    Ptr<ObjectType> Object; // on its holder; null while it has none

    void SetData(Ref<DataType> data) { // takes its number, but not its place
        this->SetID(IdOf(*data));
        Data = std::move(data);
    }

protected:
    // It stands where its data says, on the Area and PivotOffset of the row.
    template<class Row>
    ProductionController(Ref<DataType> data, Ref<Row> row, GridOccupants occupant) : Base(occupant) {
        SetData(data);
        this->Placement = PlacementData(/*isOutdoor=*/true, data->GridPos, DirectionOf(*data));
        this->Placement.SetSizeOffset(row->Area, row->PivotOffset);
    }

    // For CreateHolder.
    Ptr<ObjectType> NewObject(ModelKind kind, const std::string& holderName) {
        return Object = this->template NewHolder<ObjectType>(kind, holderName);
    }

private:
    void OnHolderFreed() final { Object = nullptr; }
};
