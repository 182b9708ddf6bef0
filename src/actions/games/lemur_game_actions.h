// The lemur game's actions that are not part of ordinary play. Those of the clover register themselves.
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

// Joins a friend's game at the lemur. No controller offers it: the lemur comes only when joining is over.
class LemurActionGameJoin final : public TargetActionBaseWithNew<LemurActionGameJoin> {
public:
    LemurActionGameJoin() : TargetActionBaseWithNew(ActionButtonID::LemurGameJoin) {}
    void Run() override;

protected:
    void Decide(const InputTarget& tap) override;
};
