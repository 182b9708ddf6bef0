// Small objects that lie outdoors, each on one cell and at a random angle. A derived class, such as FlowerController,
// creates its object in OnLoad and passes it to SetObject. Its constructor or TryToShow calls Spawn(), which shows it.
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
    void SetObject(Ptr<FieldObject> made, int32_t refID); // sets the Identity of `made` and marks this as loaded
    void OnSetGridOccupant() override;
    void OnUnsetGridOccupant() override;

private:
    const GridOccupants occupant;
    Ptr<FieldObject> shown;
};

// Base of flowers, shellfish, treasure boxes, and the gems of the lemur game.
class WildPickupController : public PickupController {
protected:
    WildPickupController(InstanceID id, GridPos pos) : PickupController(id, pos, GridOccupants::Relic) {}
};

// Flowers and shellfish, which the player digs up. The refID of their Identity is their field slot.
class DugPickupController : public WildPickupController {
public:
    Ptr<WildObject> Object; // null while the object isn't loaded

    void OnPickUpField(); // fades the object out; it stays until it is despawned
    void OnFree() override;

protected:
    using WildPickupController::WildPickupController;
    template<class Row> void Show(Ptr<WildObject> made, int32_t goodsRef, const Row& row, int32_t fieldSlot) {
        Object = made;
        Object->SetResourceInfo(goodsRef, row.BundleNumber, row.Name);
        SetObject(Object, fieldSlot);
    }
};

// Base of the objects that players leave in a town (letters, parcels, posies, gifts), and of the advert.
class MailPickupController : public PickupController {
public:
    void UpdateStatus();       // shows the current GetStatus()
    void ApplyParentControl(); // shows the object, unless parental controls forbid it in the player's own town

    void OnLoad() final;
    void OnPlace() final;
    void OnUnplace() final; // also hides the object
    void OnFree() final;

protected:
    MailPickupController(InstanceID id, GridPos pos) : PickupController(id, pos, GridOccupants::Letter) {}

    struct Status {
        const char* look;                    // name of the child of "DRT" that is shown
        std::optional<DateTime> goesAt = {}; // server time when the object disappears; nullopt: it stays
    };
    virtual Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const = 0;
    virtual Status GetStatus() const = 0;
    virtual bool IsUnderParentControl() const { return false; }
    virtual void OnGone() = 0; // called when the object has faded out, to despawn it
    void Disappear();

private:
    Ptr<LeftObject> left; // null while the object isn't loaded
};
