#pragma once
#include "world/landmarks/watchful_prop.h"

// The capsule machine. In the player's own town, a bird sits on it while a free ticket is available.
class Gacha final : public WatchfulProp {
public:
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
