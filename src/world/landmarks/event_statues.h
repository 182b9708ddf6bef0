// The statues for fame and for the world event.
#pragma once
#include "world/landmarks/watchful_prop.h"

// Shows the grade of the owner's fame. Each grade has its own statue.
class FameStatue final : public WatchfulProp {
public:
    void UpdateStatue(bool playEffect);
    void Start() override;

private:
    void Refresh() override { UpdateStatue(/*playEffect=*/false); }
    Routine PlayPlaceEffect();

    Ptr<SceneObject> statueObj;
};

// The statue of the world event. In the player's own town, a bird on it shows that a reward is waiting. Needs a
// CueBirdNest on the same object, and the child "NestSocket" for the bird.
class GlobalEventStatue final : public WatchfulProp {
public:
    void Start() override;
    void Update() override;

private:
    void Refresh() override;

    double lastCheckAt = 0; // when it last checked the event, in Time::unscaled seconds
};
