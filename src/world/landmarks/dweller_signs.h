// The signposts for dwellers. Each needs a CueBirdNest on the same object, and the child "NestSocket" for the bird.
#pragma once
#include "world/landmarks/watchful_prop.h"

// The signpost where the player invites dwellers. A bird shows that the player has enough tickets for a new dweller or
// for a dweller's next grade, or that they haven't looked at a new dweller's missions or work yet.
class CallDweller final : public WatchfulProp {
public:
    bool IsNewSign() const;
    void UpdateActionMark();   // for a few seconds, shows a marker that tickets fly to
    Vec3 GetHolderPos() const; // position of that marker; (0, 0, 0) if it isn't shown
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};

// The signpost where the player sends dwellers on errands. A bird shows that a dweller has come back, or that the barn
// has goods for an idle dweller's errand.
class CallDwellerOrder final : public WatchfulProp {
public:
    bool IsNewSign() const;
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
