// The signposts of the dwellers. Each has a CueBirdNest beside it, and the bird's place "NestSocket" below it.
#pragma once
#include "world/landmarks/watchful_prop.h"

// Where dwellers are invited. Its bird tells that the player has the tickets for one, or for his next grade, or hasn't seen
// yet what a new one brings.
class CallDweller final : public WatchfulProp {
public:
    bool IsNewSign() const;
    void UpdateActionMark();   // a marker leads to it for some seconds: tickets fly there
    Vec3 GetHolderPos() const; // of that marker; (0, 0, 0) when it isn't shown
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};

// Where they are sent on errands. Its bird tells that one is back, or that one could take along what is in the barn.
class CallDwellerOrder final : public WatchfulProp {
public:
    bool IsNewSign() const;
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
