#pragma once
#include "engine/object/component.h"

class CreatureController;

// The bird that sits on a thing to show that the player can do something there. The thing decides when the bird
// appears. The bird fidgets, is startled once if the player approaches from the front, and is destroyed with the nest.
class CueBirdNest final : public Component {
public:
    static constexpr int TagIdle = 1, TagAlarm = 2, TagFlyout = 3; // tags of the bird's state; 0 after the alarm

    void AppearBird(Ptr<SceneObject> nestPoint); // does nothing if there already is a bird
    void DisappearBird();                        // makes the bird fly off; another bird may land in the meantime
    bool HasBird() const;

    void Update() override;
    void OnDestroy() override;

private:
    bool BirdSeesPlayer() const;

    Ptr<CreatureController> currentBird;
    std::vector<Ptr<CreatureController>> leavingBirds;
    double lastWatchdAt = 0; // when the bird last looked for the player, in real time
};
