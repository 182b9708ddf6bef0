// The states of a player who has joined the lemur game. In these states, objects in the town don't offer their usual
// actions.
#pragma once
#include "engine/rx/value.h"
#include "ui/states/manager/ui_state_base.h"

class ITargetAction;

class LemurGameUIState : public UIStateBase {
public:
    using UIStateBase::UIStateBase;
    bool IsTargetActionAllowed() const override { return true; }
    bool HasCameraStateControl() const override { return enableCameraControl; }
    void GiveUp() override; // leaves the game; asks the player first, unless the game is over

protected:
    // Makes tapped objects offer only these actions until the state is left.
    void OfferOnly(std::vector<Ref<ITargetAction>> actions);

    bool enableCameraControl = true;
};

// The countdown before the game.
class UIStateLemurGameReady final : public LemurGameUIState {
public:
    UIStateLemurGameReady() : LemurGameUIState(UIState::LemurGameReady) {}
    void Enter() override;

private:
    static void WalkToMeadow(); // sends the player there, because the gems are about to appear
};

// The game itself, and the moments until its result arrives. The bar with the town's score stays visible after that.
class UIStateLemurGame final : public LemurGameUIState {
public:
    UIStateLemurGame() : LemurGameUIState(UIState::LemurGame) {}
    void Enter() override;

private:
    void HideAnimalsUntilLeft();
    void SetUpCamera();
    void TurnCameraToPlayer();
};
