#pragma once
#include "engine/object/component.h"

// A room's door, which looks into the room. The player who walks into it, or touches it, leaves the building.
class Warp final : public Component {
public:
    int floor = 0;                  // only a door on floor 0 leads out
    Ptr<SceneObject> exitIndicator; // its child DRT moves when the door is used

    void Awake() override;
    void OnEnable() override { enabledAt = Time::now; }
    void OnTriggerEnter(Ptr<Collider> other) override;

    Vec3 GetPhysicPos() const; // where the player stands who has come in
    void OnWarp();
    void OnTouch();

private:
    Routine WarpAtEndOfFrame();
    double enabledAt = 0;
};
