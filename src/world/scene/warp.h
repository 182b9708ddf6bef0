#pragma once
#include "engine/object/component.h"

// A room's door, which faces into the room. The player leaves the building by walking into it or tapping it.
class Warp final : public Component {
public:
    int floor = 0;                  // only a door on floor 0 leads out
    Ptr<SceneObject> exitIndicator; // its child DRT moves when the door is used

    void Awake() override;
    void OnEnable() override;
    void OnTriggerEnter(Ptr<Collider> other) override;

    Vec3 GetPhysicPos() const;         // where a character stands after coming in
    bool IsEnteredAt(Vec3 place);      // whether a character who stands there touches the door, whichever way it faces
    void OpenAtOnce() { opensAt = 0; } // call this if the door was only hidden, and nobody has just come in through it
    void OnWarp();
    void OnTouch();

private:
    Routine WarpAtEndOfFrame(Ptr<SceneObject> player);
    double opensAt = 0;
};
