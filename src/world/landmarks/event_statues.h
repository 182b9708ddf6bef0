// Statues that follow how the town's owner stands.
#pragma once
#include "world/landmarks/watchful_prop.h"

// Shows the grade of the owner's fame. Each grade has a statue of its own.
class FameStatue final : public WatchfulProp {
public:
    void UpdateStatue(bool playEffect);
    void Start() override;

private:
    void Refresh() override { UpdateStatue(/*playEffect=*/false); }
    Routine PlayPlaceEffect();

    Ptr<SceneObject> statueObj;
};

// The world event's. It has a CueBirdNest beside it, and the bird's place "NestSocket" below it: in the player's own town
// the bird tells that a reward waits.
class GlobalEventStatue final : public WatchfulProp {
public:
    void Start() override;
    void Update() override;

private:
    void Refresh() override;

    double lookedAt = 0; // when it has last been looked whether the event has gone on
};
