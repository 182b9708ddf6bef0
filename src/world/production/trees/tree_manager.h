#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/trees/tree_controller.h"

class JobTimer;

// The fruit trees of the town on screen, and whether a visitor may still water one of them.
class TreeManager final : public ManagerBase<TreeManager, ProductionManager<TreeController>> {
public:
    TreeManager();
    ~TreeManager() override;

    void Plant(Ref<TreeData> data); // like Show, but the tree grows from a sprout

    // Returns whether the player may still water a tree. If not, the marks are updated when the player gets the next
    // token for watering.
    bool IsTreeFertilize();
    void InitAllTreeState(); // shows or hides the mark that asks for water on every tree

private:
    void SetTreeFertilizeTimer();

    Ref<JobTimer> tokenTimer;
};
