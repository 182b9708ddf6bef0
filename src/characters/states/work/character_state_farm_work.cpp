/*
 * Plays the character's part in farm jobs: each Run turns to the target, plays a clip and becomes
 * idle. For the player, it also checks that there is still something to do and tells the tree,
 * plot or animal about it. Other characters mostly just act out the clip. What has to happen on an
 * interruption too, such as putting a tool away, is done in Leave.
 */
#include "characters/states/work/character_state_farm_work.h"
#include "characters/attachments/tool_effects.h"
#include "characters/base/character_base.h"
#include "core/config/game_config.h"
#include "state/production/farm_data.h"
#include "state/production/tree_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/ranches/livestock_controller.h"
#include "world/production/trees/tree_controller.h"

// ---- cutting and shaking

CharacterStateAxCut::CharacterStateAxCut(Ptr<TreeController> tree, Action<> afterAction)
    : CharacterStateWork(AX_STRIKE, tree->GetSceneObject(), std::move(afterAction)), treeCtrl(tree) {}

// Splits the clip's time at the crack: with a clip of 3 seconds, the sound comes after 1.8 and the
// character becomes idle 1.2 seconds later.
Routine CharacterStateAxCut::Run() {
    constexpr float UntilTrunkCracks = 1.8f;
    TurnToTarget();
    if (IsPlayer() && treeCtrl) treeCtrl->OnStrikeTree();
    float seconds = Play("ax_strike01");
    YIELD(WaitForSeconds(UntilTrunkCracks));
    PlaySound("3D-Tree-Cut", 0.6f);
    YIELD(WaitForSeconds(seconds - UntilTrunkCracks));
    if (IsPlayer()) PutToolAway();
    BecomeIdle();
}

CharacterStateShakeTree::CharacterStateShakeTree(Ptr<TreeController> tree, Action<> afterAction)
    : CharacterStateWork(SHAKE_TREE, tree->GetSceneObject(), std::move(afterAction)), treeCtrl(tree) {}

Routine CharacterStateShakeTree::Run() {
    TurnToTarget();
    PutToolInHand(GameConfig::Contents::ItemRefID_Stick);
    if (IsPlayer() && treeCtrl) treeCtrl->OnShakeTree();
    YIELD(IdleAfter(Play("treeshake01")));
}

// Takes the stick away here and not in Run, so that it also goes if the shaking is interrupted.
void CharacterStateShakeTree::Leave() {
    if (IsPlayer()) PutToolAway();
    CharacterStateWork::Leave();
}

// ---- watering

CharacterStateWateringCrop::CharacterStateWateringCrop(Ptr<FarmController> farm, Action<> afterAction)
    : CharacterStateWork(WATERING_CROP, farm->GetSceneObject(), std::move(afterAction)), farmCtrl(farm) {}

Routine CharacterStateWateringCrop::Run() {
    TurnToTarget();
    PutToolInHand(GameConfig::Contents::ItemRefID_Pot);
    // The plot can be gone by now, so the pointer is tested before its data is read. A plot with a
    // helper doesn't count as one to water.
    bool canWater = farmCtrl && farmCtrl->Data->HasCrop() && farmCtrl->Data->HelperId() == 0;
    // Only the player is turned away. Other characters play the clip whatever the plot's data
    // says.
    if (IsPlayer() && !canWater) {
        UIManager::Instance().ChangeToBasicState();
        co_return BecomeIdle();
    }
    float seconds = Play("pot_spray01");
    if (farmCtrl) farmCtrl->WateringCrop(seconds);
    // The pot is searched for among the character's children, so this has to follow PutToolInHand.
    if (auto pot = character->object->GetInChildren<Pot>()) pot->OnSpray();
    PlaySound("3D-Plant-Water", 0.8f);
    YIELD(IdleAfter(seconds));
}

// The pot goes for everyone, but the base's Leave runs only for the player, which keeps
// `afterAction` from running for others.
void CharacterStateWateringCrop::Leave() {
    PutToolAway();
    if (IsPlayer()) CharacterStateWork::Leave();
}

// Has the same state id as watering a plot, so a check by id can't tell the two apart.
CharacterStateWateringTree::CharacterStateWateringTree(Ptr<TreeController> tree, Action<> afterAction)
    : CharacterStateWork(WATERING_CROP, tree->GetSceneObject(), std::move(afterAction)), treeCtrl(tree) {}

Routine CharacterStateWateringTree::Run() {
    bool isThere = treeCtrl && target;
    if (!isThere) WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_AlreadySoldOut");
    TurnToTarget();
    // Must be set before BecomeIdle, because Leave reads it to decide whether this was a real
    // watering. `isThere` is tested first, since the tree's data can't be read without the tree.
    doAction = IsPlayer() && isThere && treeCtrl->Data->HelperID() == 0;
    if (IsPlayer() && !doAction) UIManager::Instance().ChangeToBasicState();
    co_return BecomeIdle();
}

void CharacterStateWateringTree::Leave() {
    if (!doAction) return;
    PutToolAway();
    CharacterStateWork::Leave();
}

// ---- animals

CharacterStateFeedLivestock::CharacterStateFeedLivestock(Ptr<LivestockController> animal, Action<> afterFeed)
    : CharacterStateWork(FEED_LIVESTOCK, animal->GetSceneObject(), nullptr), livestockCtrl(animal),
      afterFeed(std::move(afterFeed)) {}

// The base was given no action, so leaving early for an animal that is gone or not hungry runs
// nothing. `afterAction` is filled in right after Feed and before the clip, so it is already in
// place if the clip is interrupted.
Routine CharacterStateFeedLivestock::Run() {
    if (IsPlayer()) {
        TurnToTarget();
        if (!livestockCtrl || !livestockCtrl->Data->IsHungry()) co_return BecomeIdle();
        livestockCtrl->Feed();
        afterAction = afterFeed;
    }
    YIELD(IdleAfter(Play("sell01")));
}

CharacterStateGatherLivestock::CharacterStateGatherLivestock(Ptr<LivestockController> animal, Action<> afterGather)
    : CharacterStateWork(FEED_LIVESTOCK, animal->GetSceneObject(), nullptr), livestockCtrl(animal),
      afterGather(std::move(afterGather)) {}

// Works like feeding, with a product in place of hunger: `afterAction` stays empty unless Gather
// was called.
Routine CharacterStateGatherLivestock::Run() {
    if (IsPlayer()) {
        if (target) character->UpdateTargetAngle(target->WorldPosition());
        if (!livestockCtrl || !livestockCtrl->Data->HasProduct()) co_return BecomeIdle();
        livestockCtrl->Gather();
        afterAction = afterGather;
    }
    YIELD(IdleAfter(Play("buy01")));
}
