// The small things that lie in the field, a cell each, turned any way. A kind makes its object in OnLoad and hands it
// to Hold; its constructor ends with Spawn(). FlowerController is an example.
#pragma once
#include "world/grid/grid.h"
#include "world/objects/outdoor_grid_object_controller.h"

class FieldObject;

class PickupController : public OutdoorGridObjectController {
public:
    Ptr<SceneObject> GetSceneObject() const override;
    void UpdatePhysics(bool floatingInPlaceMode) override;
    void OnPlace() override;
    void OnUnplace() override;
    void OnFree() override;

protected:
    PickupController(InstanceID id, GridPos pos, GridOccupants occupant);
    void Hold(Ptr<FieldObject> made, int32_t refID); // gives it its Identity; it is loaded now
    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;

private:
    const GridOccupants occupant;
    Ptr<FieldObject> shown;
};

// Flowers, shellfish, treasure boxes.
class WildPickupController : public PickupController {
protected:
    WildPickupController(InstanceID id, GridPos pos) : PickupController(id, pos, GridOccupants::Relic) {}
};

// Letters, parcels, posies, gifts. One with the number 0 is being placed, and takes no cell.
class MailPickupController : public PickupController {
public:
    void OnUnplace() override; // also hides it

protected:
    MailPickupController(InstanceID id, GridPos pos) : PickupController(id, pos, GridOccupants::Letter) {}
};
