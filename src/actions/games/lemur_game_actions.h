// The actions of the lemur game that aren't registered with TARGET_ACTION, unlike those for the clover.
#pragma once
#include "ui/states/target_actions/target_action.h"

// Sends the player to mine a gem.
class LemurGemActionSelect final : public TargetActionBaseWithNew<LemurGemActionSelect> {
public:
    LemurGemActionSelect() : TargetActionBaseWithNew(ActionButtonID::Select) {}
    void Run() override;

protected:
    void Decide(const InputTarget& tap) override;
};

// Joins a friend's game when the player taps the lemur. Nothing offers this action, because the lemur only appears once
// it is too late to join.
class LemurActionGameJoin final : public TargetActionBaseWithNew<LemurActionGameJoin> {
public:
    LemurActionGameJoin() : TargetActionBaseWithNew(ActionButtonID::LemurGameJoin) {}
    void Run() override;

protected:
    void Decide(const InputTarget& tap) override;
};
