#pragma once
#include "world/objects/object_controller.h"

// The life of a thing on the outdoor grid: it gets a scene object only while the player is on its side of the doors.
// Most kinds derive from ThingController, which fills in the hooks.
class OutdoorGridObjectController : public GridObjectController {
public:
    using GridObjectController::GridObjectController;
    static constexpr float MinimumHeight = -1;

    void Spawn();   // loads and places it, unless it is loaded or the player is on the other side
    void Despawn(); // unplaces and frees it, if it is loaded
    // Leaves the origin as it is. Frees it when the player is on the other side.
    void Relocate(GridPos pos, Blueprint::Direction direction);
    void Relocate(GridPos pos) { Relocate(pos, Placement.Direction); }
    void ResetPhysics() override;
    virtual void Retire(); // its manager forgets it: despawns it, with all that outlasts a reload

    void SetTargetObject(Ptr<SceneObject> target);
    // The mark above a thing that is on its way to another town; needs a target object.
    void MovingPropSign(bool active);

    // The last three may be called while it is not loaded.
    virtual void OnLoad() {} // sets Loaded
    virtual void OnFree() { MovingPropSign(false); }
    virtual void OnPlace() {}
    virtual void OnUnplace() {}

protected:
    bool IsOnScene() const; // the player is on this thing's side
    float GroundHeight() const;

private:
    Ptr<SceneObject> targetObj, movingSign;
};
