// The small things that lie in the field, a cell each, turned any way. A kind makes its object in OnLoad and hands it
// to Hold; its constructor ends with Spawn(). FlowerController is an example.
#pragma once
#include "world/grid/grid.h"
#include "world/objects/outdoor_grid_object_controller.h"
#include "world/pickups/pickup_object.h"
#include <optional>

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

// Flowers and shellfish, which the player digs up. The refID of their Identity is their field slot.
class DugPickupController : public WildPickupController {
public:
    Ptr<WildObject> Object; // null while it is not loaded

    void OnPickUpField(); // it fades out, and stays until it is despawned
    void OnFree() override;

protected:
    using WildPickupController::WildPickupController;
    template<class Row> void Show(Ptr<WildObject> made, int32_t goodsRef, const Row& row, int32_t fieldSlot) {
        Object = made;
        Object->SetResourceInfo(goodsRef, row.BundleNumber, row.Name);
        Hold(Object, fieldSlot);
    }
};

// What others have left: letters, parcels, posies, gifts. One with the number 0 is being placed, and takes no cell.
class MailPickupController : public PickupController {
public:
    void UpdateStatus();       // shows it as its model says
    void ApplyParentControl(); // hides it from the town's owner while his parents forbid it, and shows it again

    void OnLoad() final;
    void OnPlace() final;
    void OnUnplace() final; // also hides it
    void OnFree() final;

protected:
    MailPickupController(InstanceID id, GridPos pos) : PickupController(id, pos, GridOccupants::Letter) {}

    struct Status {
        const char* look;                    // a child of the template's "DRT"
        std::optional<DateTime> goesAt = {}; // by the server's clock; none: it stays
    };
    virtual Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const = 0;
    virtual Status GetStatus() const = 0;
    virtual bool CanBeForbidden() const { return false; }
    virtual void OnGone() = 0; // it has faded out: the kind's manager despawns it
    void Disappear();

private:
    Ptr<LeftObject> left; // null while it is not loaded
};
