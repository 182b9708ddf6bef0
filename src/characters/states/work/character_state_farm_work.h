// Work on trees, plots and animals. None of it sends a request: the UI's states do, in their `afterAction`.
#pragma once
#include "characters/states/work/character_state_work.h"

class FarmController;
class LivestockController;
class TreeController;

// With the axe in its hand already.
class CharacterStateAxCut final : public CharacterStateWork {
public:
    CharacterStateAxCut(Ptr<TreeController> tree, Action<> afterAction);
    Routine Run() override;

private:
    Ptr<TreeController> treeCtrl;
};

class CharacterStateShakeTree final : public CharacterStateWork {
public:
    CharacterStateShakeTree(Ptr<TreeController> tree, Action<> afterAction);
    Routine Run() override;
    void Leave() override;

private:
    Ptr<TreeController> treeCtrl;
};

// When there is nothing to water, the UI returns to its basic state. Only the player's `afterAction` runs.
class CharacterStateWateringCrop final : public CharacterStateWork {
public:
    CharacterStateWateringCrop(Ptr<FarmController> farm, Action<> afterAction);
    Routine Run() override;
    void Leave() override;

private:
    Ptr<FarmController> farmCtrl;
};

// Over in one step, since the tree's cue does the watering. `afterAction` runs only when the player may water the tree;
// else the UI returns to its basic state.
class CharacterStateWateringTree final : public CharacterStateWork {
public:
    CharacterStateWateringTree(Ptr<TreeController> tree, Action<> afterAction);
    Routine Run() override;
    void Leave() override;

private:
    Ptr<TreeController> treeCtrl;
    bool doAction = false;
};

// `afterFeed` runs only when the player has found the animal hungry.
class CharacterStateFeedLivestock final : public CharacterStateWork {
public:
    CharacterStateFeedLivestock(Ptr<LivestockController> animal, Action<> afterFeed);
    Routine Run() override;

private:
    Ptr<LivestockController> livestockCtrl;
    Action<> afterFeed;
};

// `afterGather` runs only when the player has found the animal with its product.
class CharacterStateGatherLivestock final : public CharacterStateWork {
public:
    CharacterStateGatherLivestock(Ptr<LivestockController> animal, Action<> afterGather);
    Routine Run() override;

private:
    Ptr<LivestockController> livestockCtrl;
    Action<> afterGather;
};
