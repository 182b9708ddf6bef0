#pragma once
#include "core/game/manager_base.h"
#include "engine/rx/value.h"
#include "foundation/state_manager.h"
#include "ui/states/manager/ui_state_base.h"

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

    void DeselectObject() {}                                       // TODO
    bool IsCinematicMode() const { return false; }                 // TODO
    bool IsMultiTargetSelectionMode() const;                       // many targets of one kind, as in a harvest
    bool IsTutorialMode() const { return false; }                  // TODO
    void HideHudTips() {}                                          // TODO
    void HidePositionIndicator() {}                                // TODO
    void HideSideWidgets(bool /*questView*/, bool /*chatView*/) {} // TODO
    bool IsActiveHudTips() const { return false; }                 // TODO
    void ShowAvatarInfo(int64_t /*avatarID*/) {}                   // TODO
    void ShowNoticeWidget() {}                                     // TODO

private:
    Ref<StateManager> states = New<StateManager>();
};
