#pragma once
#include "world/objects/object_controller.h"

// Loads and frees a thing on the outdoor grid. It only gets a scene object while the player is outdoors too
// (ShouldBeInScene). Most kinds derive from ThingController, which implements the virtual functions.
class OutdoorGridObjectController : public GridObjectController {
public:
    using GridObjectController::GridObjectController;
    static constexpr float MinimumHeight = -1;

    void Spawn();   // loads and places the thing if it isn't loaded yet, and if ShouldBeInScene()
    void Despawn(); // unplaces and frees the thing, if it is loaded
    // Moves the thing, and frees it unless ShouldBeInScene(). Doesn't change Placement.OriginPos.
    void Relocate(GridPos pos, Blueprint::Direction direction);
    void Relocate(GridPos pos) { Relocate(pos, Placement.Direction); }
    void ResetPhysics() override;
    virtual void DespawnPermanently(); // call this if the thing won't be loaded again; also removes its moving sign

    void SetTargetObject(Ptr<SceneObject> target);
    // Shows the mark above a thing that the player is moving to another area of the town. Needs a target object.
    void MovingPropSign(bool active);

    // OnFree, OnPlace and OnUnplace can be called while the thing isn't loaded.
    virtual void OnLoad() {} // overrides must set Loaded
    virtual void OnFree() { MovingPropSign(false); }
    virtual void OnPlace() {}
    virtual void OnUnplace() {}

protected:
    bool ShouldBeInScene() const; // whether this thing and the player are both outdoors, or both indoors
    float GroundHeight() const;

private:
    Ptr<SceneObject> targetObj, movingSign;
};
