// Props where a bird shows that a reward is waiting. Each needs a CueBirdNest on the same object, and the child
// "NestSocket" for the bird.
#pragma once
#include "world/landmarks/watchful_prop.h"

// The guidebook of fish. In the player's own town, a bird shows that there is a reward to collect for a fish's size.
class FishGuidebook final : public WatchfulProp {
public:
    void CheckActionMark();
    void UpdateActionMark(bool show);
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};

// In the player's own town, shows that there is a reward to collect for an achievement or a collection.
class AchievementStatue final : public WatchfulProp {
public:
    static bool IsCollectable();
    void UpdateActionMark(bool show);
    bool HasBird() const;
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
