// The barn and the silo show their owner a bird while the barn has the materials for the next grade. These components
// are on the same object as the BuildingObject.
#pragma once
#include "world/landmarks/watchful_prop.h"

class StoreEnlargementMark : public WatchfulProp {
public:
    void CheckActionMark();

protected:
    explicit StoreEnlargementMark(bool isSilo) : isSilo(isSilo) {}

private:
    void Watch() override;
    void Refresh() override { CheckActionMark(); }
    bool CanEnlargeStore() const;

    const bool isSilo;
};

class Barn final : public StoreEnlargementMark {
public:
    Barn() : StoreEnlargementMark(/*isSilo=*/false) {}
};

class Silo final : public StoreEnlargementMark {
public:
    Silo() : StoreEnlargementMark(/*isSilo=*/true) {}
};
