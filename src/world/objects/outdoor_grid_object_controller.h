// The life of a thing on the outdoor grid: it has a scene object only while the player is on its side.
#pragma once
#include "core/game/instance_id.h"
#include "engine/object/scene_object.h"
#include "state/lockable_base.h"
#include "world/objects/placement_data.h"

class ObjectController : public LockableBase {
public:
    Value<InstanceID> ControllerID;
    bool Loaded = false; // it has its scene object

    const InstanceID& ID() const { return ControllerID; }
    virtual void ResetPhysics() {}
};

class GridObjectController : public ObjectController {
public:
    static constexpr float FloatingHeight = 0.5f;
    PlacementData Placement;
    bool Placed = false; // its cells are occupied

    virtual void UpdatePhysics(bool /*floatingInPlaceMode*/) {}
    virtual void OnSetGridOccupant() {}
    virtual void OnUnsetGridOccupant() {}
    virtual void OnChangeOverlayRenderMode(bool /*enabled*/) {}
};

class OutdoorGridObjectController : public GridObjectController { // TODO the moving sign
public:
    static constexpr float MinimumHeight = -1;

    void Spawn();
    void Despawn();
    void Relocate(GridPos pos, Blueprint::Direction direction);
    void ResetPhysics() override;
    void SetTargetObject(Ptr<SceneObject> target) { targetObj = target; }

    virtual void OnLoad() {}
    virtual void OnFree() {}
    virtual void OnPlace() {}
    virtual void OnUnplace() {}

protected:
    bool IsOnScene() const; // the player is on this thing's side
private:
    Ptr<SceneObject> targetObj;
};
