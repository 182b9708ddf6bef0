// Represents a thing in the town, whether it is on screen or not. Creates and frees the thing's scene objects.
#pragma once
#include "core/game/instance_id.h"
#include "engine/object/scene_object.h"
#include "state/lockable_base.h"
#include "world/objects/placement_data.h"

class ObjectController : public LockableBase {
public:
    ObjectController() = default;
    explicit ObjectController(InstanceID id) { SetID(id); }

    Value<InstanceID> ControllerID; // number 0: the player is placing the thing; the server doesn't know about it yet
    bool Loaded = false;            // whether the thing has its scene object

    const InstanceID& ID() const { return ControllerID; }
    void SetID(InstanceID id) { ControllerID = id; }
    virtual Ptr<SceneObject> GetSceneObject() const { return nullptr; } // null while the thing isn't loaded
    virtual void ResetPhysics() {} // shows or hides the thing, depending on whether the player is outdoors
};

// The controller of a thing that takes up cells of the town or of a room.
class GridObjectController : public ObjectController {
public:
    using ObjectController::ObjectController;
    static constexpr float FloatingHeight = 0.5f; // above the ground, while the player is dragging the thing
    PlacementData Placement;
    bool Placed = false; // the thing occupies its cells, unless the player is holding it

    // These functions occupy and free the thing's cells while the player is moving it. `Placed` stays the same. They do
    // nothing unless the thing is loaded.
    void SetGridOccupant() {
        if (Loaded) OnSetGridOccupant();
    }
    void UnsetGridOccupant() {
        if (Loaded) OnUnsetGridOccupant();
    }
    void SetOverlayRenderMode(bool on) { OnChangeOverlayRenderMode(on); }
    // Call this when the player picks the thing up. Until EndPlacing, it is drawn over everything else and occupies no
    // cells. A new thing, whose ID has the number 0, never occupies any.
    void BeginPlacing() {
        if (!std::exchange(held, true) && ID().No != 0) UnsetGridOccupant();
        SetOverlayRenderMode(false); // a new scene object must enter the mode, but an old one mustn't enter it twice
        SetOverlayRenderMode(true);
    }
    void EndPlacing() { // puts the thing down at its Placement
        held = false;
        UpdatePhysics(/*floatingInPlaceMode=*/false);
        if (ID().No != 0) SetGridOccupant();
        SetOverlayRenderMode(false);
    }
    bool IsHeld() const { return held; }
    // Moves the thing's scene object to its cell, or to PlacePos while it is floating.
    virtual void UpdatePhysics(bool /*floatingInPlaceMode*/) {}

protected:
    virtual void OnSetGridOccupant() {}
    virtual void OnUnsetGridOccupant() {}
    virtual void OnChangeOverlayRenderMode(bool /*enabled*/) {}

private:
    bool held = false;
};
