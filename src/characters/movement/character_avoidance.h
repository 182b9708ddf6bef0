#pragma once
#include "engine/object/component.h"

class CharacterBase;

// On a small trigger below a character: while idle, it steps aside when another one comes to stand in it.
// CharacterHelper::AddAvoidanceCollider sets it up.
class CharacterAvoidance final : public Component {
public:
    bool givesWay = true; // false: the character is moved by another client, where it steps aside itself

    void OnEnable() override { collisionTargets.clear(); }
    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;

    void StepAwayFrom(Vec3 place, float distance = 0.5f); // if it is idle; then it turns back to where it looked
    void StepOutOfLine(Ptr<CharacterBase> other);         // steps away when one hides the other from the player

private:
    static constexpr size_t MostTargets = 5;

    Routine Avoid(Ptr<SceneObject> other);

    std::vector<Ptr<SceneObject>> collisionTargets; // the triggers within this one
};
