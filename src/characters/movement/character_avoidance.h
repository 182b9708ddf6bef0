#pragma once
#include "engine/object/component.h"

// On a small trigger below a character: while idle, it steps aside when another one comes to stand in it.
// CharacterHelper::AddAvoidanceCollider sets it up.
class CharacterAvoidance final : public Component {
public:
    void OnEnable() override { collisionTargets.clear(); }
    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;

private:
    static constexpr size_t MostTargets = 5;

    Routine Avoid(Ptr<SceneObject> other);
    void StepAwayFrom(Vec3 place);

    std::vector<Ptr<SceneObject>> collisionTargets; // the triggers within this one
};
