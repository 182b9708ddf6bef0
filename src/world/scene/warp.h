#pragma once
#include "engine/object/component.h"

// A room's door, which looks into the room. The player who walks into it, or touches it, leaves the building.
class Warp final : public Component {
public:
    int floor = 0;                  // only a door on floor 0 leads out
    Ptr<SceneObject> exitIndicator; // its child DRT moves when the door is used

    void Awake() override;
    void OnEnable() override;
    void OnTriggerEnter(Ptr<Collider> other) override;

    Vec3 GetPhysicPos() const;         // where the player stands who has come in
    bool IsEnteredAt(Vec3 place);      // by a character who stands there, wherever he looks
    void OpenAtOnce() { opensAt = 0; } // for a door that was only hidden: nobody has just come in by it
    void OnWarp();
    void OnTouch();

private:
    Routine WarpAtEndOfFrame();
    double opensAt = 0;
};
