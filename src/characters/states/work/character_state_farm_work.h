// Work on trees, plots and animals. These states send no requests: the UI states do that.
#pragma once
#include "characters/states/work/character_state_work.h"

class FarmController;
class LivestockController;
class TreeController;

// Cuts a tree. The axe must already be in the character's hand.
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

// Waters a plot. If there is nothing to water, the UI returns to its basic state. `afterAction` runs only for the
// player.
class CharacterStateWateringCrop final : public CharacterStateWork {
public:
    CharacterStateWateringCrop(Ptr<FarmController> farm, Action<> afterAction);
    Routine Run() override;
    void Leave() override;

private:
    Ptr<FarmController> farmCtrl;
};

// The state for watering a tree. It ends immediately, because an effect at the tree shows the watering. `afterAction`
// runs only if the player may water the tree. Otherwise, the UI returns to its basic state.
class CharacterStateWateringTree final : public CharacterStateWork {
public:
    CharacterStateWateringTree(Ptr<TreeController> tree, Action<> afterAction);
    Routine Run() override;
    void Leave() override;

private:
    Ptr<TreeController> treeCtrl;
    bool doAction = false;
};

// Feeds an animal. `afterFeed` runs only for the player, and only if the animal is hungry.
class CharacterStateFeedLivestock final : public CharacterStateWork {
public:
    CharacterStateFeedLivestock(Ptr<LivestockController> animal, Action<> afterFeed);
    Routine Run() override;

private:
    Ptr<LivestockController> livestockCtrl;
    Action<> afterFeed;
};

// Gathers an animal's product. `afterGather` runs only for the player, and only if the animal has a product.
class CharacterStateGatherLivestock final : public CharacterStateWork {
public:
    CharacterStateGatherLivestock(Ptr<LivestockController> animal, Action<> afterGather);
    Routine Run() override;

private:
    Ptr<LivestockController> livestockCtrl;
    Action<> afterGather;
};
