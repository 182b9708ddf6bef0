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

    bool IsTreeFertilize();    // the player has a token, and has watered none of these trees
    bool IsMyHelpTree() const; // the player has watered one
    void InitAllTreeState();   // shows or hides the help cue of every tree

private:
    bool IsMyTokenCountZero(); // if so, the cues are looked at again when the next one is due
    void SetTreeFertilizeTimer();

    Ref<JobTimer> tokenTimer;
};
