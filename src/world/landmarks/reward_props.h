// The props where rewards wait. Each has a CueBirdNest beside it, and the bird's place "NestSocket" below it.
#pragma once
#include "world/landmarks/watchful_prop.h"

// Tells of a size of fish whose reward the player has not taken, in his own town.
class FishGuidebook final : public WatchfulProp {
public:
    void CheckActionMark();
    void UpdateActionMark(bool show);
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};

// Tells of an achievement or a collection whose reward waits, in the player's own town.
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
