#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/trees/tree_controller.h"

class JobTimer;

// The fruit trees of the town on screen, and whether a visitor may still water one of them.
class TreeManager final : public ManagerBase<TreeManager, ProductionManager<TreeController>> {
public:
    TreeManager();
    ~TreeManager() override;

    void Plant(Ref<TreeData> data); // as Show, but it sprouts

    bool IsTreeFertilize(); // the player may water one. If not, the cues are looked at again when his next token is due
    void InitAllTreeState(); // shows or hides the help cue of every tree

private:
    void SetTreeFertilizeTimer();

    Ref<JobTimer> tokenTimer;
};
