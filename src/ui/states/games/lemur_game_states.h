// The UI of a player who has joined the lemur game. Things of the town offer none of their usual actions meanwhile.
#pragma once
#include "engine/rx/value.h"
#include "ui/states/manager/ui_state_base.h"

class ITargetAction;

class LemurGameUIState : public UIStateBase {
public:
    using UIStateBase::UIStateBase;
    bool IsTargetActionAllowed() const override { return true; }
    bool HasCameraStateControl() const override { return enableCameraControl; }
    void GiveUp() override; // asks first, as there is no way back

protected:
    void OfferOnly(std::vector<Ref<ITargetAction>> actions); // until the state is left

    bool enableCameraControl = true;
};

// The countdown.
class UIStateLemurGameReady final : public LemurGameUIState {
public:
    UIStateLemurGameReady() : LemurGameUIState(UIState::LemurGameReady) {}
    void Enter() override;

private:
    static void GoToTheMeadow(); // the gems won't wait
};

// The play, and the moments until its result is there. The bar of the town's score outlasts it.
class UIStateLemurGame final : public LemurGameUIState {
public:
    UIStateLemurGame() : LemurGameUIState(UIState::LemurGame) {}
    void Enter() override;

private:
    void ClearTheMeadow();
    void TakeCamera();
    void TurnToPlayer();
};
