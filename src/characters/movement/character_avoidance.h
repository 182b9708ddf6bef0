#pragma once
#include "engine/object/component.h"

class CharacterBase;

// Makes a player's idle character step aside when another player's character comes to stand in the same spot. The
// component is on a small trigger inside the character, which CharacterHelper::AddAvoidanceCollider sets up.
class CharacterAvoidance final : public Component {
public:
    bool givesWay = true; // false for another player's character, because that player's client makes it step aside

    void OnEnable() override { collisionTargets.clear(); }
    void OnTriggerEnter(Ptr<Collider> other) override;
    void OnTriggerExit(Ptr<Collider> other) override;

    // Makes an idle character take a step away from `place`, and then turn back to the direction that it was facing.
    void StepAwayFrom(Vec3 place, float distance = 0.5f);
    void StepIntoView(Ptr<CharacterBase> other); // steps aside if one of the two hides the other from the camera

private:
    static constexpr size_t MaxTargets = 5;

    Routine Avoid(Ptr<SceneObject> other);

    std::vector<Ptr<SceneObject>> collisionTargets; // the other characters' triggers that overlap this one
};
