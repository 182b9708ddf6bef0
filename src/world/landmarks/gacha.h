#pragma once
#include "world/landmarks/watchful_prop.h"

// The capsule machine. At home a bird sits on it while a free ticket waits.
class Gacha final : public WatchfulProp {
public:
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
