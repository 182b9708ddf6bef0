#pragma once
#include "core/game/manager_base.h"
#include "engine/rx/value.h"
#include "foundation/states/state_manager.h"
#include "ui/states/manager/ui_state_base.h"

class SceneObject;
class SystemResult;

// Owns the state of the UI, and with it what the player has selected in the world.
class UIManager final : public ManagerBase<UIManager>, public IUpdatable { // TODO touches and targets
public:
    // Where a failure leads when its alert is closed.
    NESTED_ENUM(ResultAction, Default, RemainTown, BackToMyTown)

    void ChangeState(Ref<UIStateBase> state);
    void ChangeToBasicState();
    UIState GetCurrentState() const;
    Ref<UIStateBase> GetUIStateBase() const;
    void Update() override { states->Update(); }

    void ProcessSystemResult(Ref<SystemResult> result, ResultAction resultAction);

    void AddEventPopup();                     // TODO chooses the event that greets the player
    bool IsAllowZoom() const { return true; } // TODO these two as the state says
    bool IsAllowAvatarMove() const { return true; }
    void DeselectObject() {}                                  // TODO the selected thing
    bool IsCinematicMode() const { return false; }            // TODO cutscenes
    void SetMoveTarget(Vec3 /*position*/, Vec3 /*normal*/) {} // TODO the mark at the end of the player's way
    void ClearMoveTarget() {}
    bool IsAllowNetMoveSync() const;                               // the other players are told where the player goes
    bool IsMultiTargetSelectionMode() const;                       // many targets of one kind, as in a harvest
    bool IsTutorialMode() const { return false; }                  // TODO tutorials
    void HideHudTips() {}                                          // TODO the HUD's tips
    void HidePositionIndicator() {}                                // TODO the pointer to a quest
    void HideSideWidgets(bool /*questView*/, bool /*chatView*/) {} // TODO quests and chat
    bool IsActiveHudTips() const { return false; }                 // TODO the HUD's tips
    void ShowAvatarInfo(int64_t /*avatarID*/) {}                   // TODO profiles
    void ShowNoticeWidget() {}                                     // TODO the notice
    void HideActionMenu() {}                                       // TODO the actions of the selected thing
    bool IsPlayerActionable() const { return false; }              // TODO the state of the player's character

    // While something is dragged out of a screen. TODO keep touches from the town, and gather the targets below it
    bool IsItemDragging() const { return isItemDragging; }
    void ItemDragStart() { isItemDragging = true; }
    void ItemDragMove(Ptr<SceneObject> /*handle*/) {}
    void ItemDragRelease() { isItemDragging = false; }

private:
    bool isItemDragging = false;
    Ref<StateManager> states = New<StateManager>();
};
