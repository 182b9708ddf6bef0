#pragma once
#include "engine/object/component.h"

class CharacterBase;

// Keeps its object at an offset from a target, without turning it. If the target is a character, the object follows the
// character's model.
class AttachAsChild final : public Component {
public:
    Vec3 targetOffset; // x and z along the axes of the target's parent, y along the target's own
    float time = 0;    // seconds until its object is destroyed; 0: never

    Ptr<SceneObject> Target() const { return target; }
    void SetTarget(Ptr<SceneObject> followed);

    void Start() override { startTime = Time::now; }
    void Update() override;

private:
    double startTime = 0;
    Ptr<SceneObject> target;
    Ptr<CharacterBase> character;
};
