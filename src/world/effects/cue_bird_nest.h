#pragma once
#include "engine/object/component.h"

class CreatureController;

// The bird that lands on a thing where there is something to do. Its owner says when; it fidgets, starts once when the
// player steps before it, and goes with the nest.
class CueBirdNest final : public Component {
public:
    static constexpr int TagIdle = 1, TagAlarm = 2, TagFlyout = 3; // of the bird's state; 0 after its alarm

    void AppearBird(Ptr<SceneObject> nestPoint); // does nothing while one sits there
    void DisappearBird();                        // another may land while it flies off
    bool HasBird() const;

    void Update() override;
    void OnDestroy() override;

private:
    bool SeesPlayer() const;

    Ptr<CreatureController> currentBird;
    std::vector<Ptr<CreatureController>> leavingBirds;
    double lastWatchdAt = 0; // in real time
};
