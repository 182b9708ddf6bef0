// The actions of the lemur game that aren't registered with TARGET_ACTION, unlike those for the clover.
#pragma once
#include "ui/states/target_actions/target_action.h"

// Sends the player to a gem, to mine it.
class LemurGemActionSelect final : public TargetActionBaseWithNew<LemurGemActionSelect> {
public:
    LemurGemActionSelect() : TargetActionBaseWithNew(ActionButtonID::Select) {}
    void Run() override;

protected:
    void Decide(const InputTarget& tap) override;
};

// Joins a friend's game by a tap on the lemur. No controller offers it, because the lemur only appears when joining is
// over.
class LemurActionGameJoin final : public TargetActionBaseWithNew<LemurActionGameJoin> {
public:
    LemurActionGameJoin() : TargetActionBaseWithNew(ActionButtonID::LemurGameJoin) {}
    void Run() override;

protected:
    void Decide(const InputTarget& tap) override;
};
