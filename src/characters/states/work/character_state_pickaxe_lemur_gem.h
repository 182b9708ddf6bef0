#pragma once
#include "characters/states/work/character_state_work.h"

class LemurGemController;

// Strikes a gem of the lemur game. The gem breaks unless it disappears first. The character keeps the pickaxe until
// the game ends.
class CharacterStatePickaxeLemurGem final : public CharacterStateWork {
public:
    static constexpr float AnimTimeStart = 0.267f, AnimTimeIdle = 0.567f, AnimTimeEnd = 0.333f;

    CharacterStatePickaxeLemurGem(Ref<LemurGemController> gem, Action<> afterAction); // for the player
    // For another player, whose client has sent the result.
    CharacterStatePickaxeLemurGem(Ref<LemurGemController> gem, int hitCount, bool hitSuccess, Action<> afterAction);
    ~CharacterStatePickaxeLemurGem() override;

    Routine Run() override;
    void Then(Action<> action) { next = std::move(action); } // runs after this state, unless the state is interrupted

private:
    bool IsGemAlive() const;
    bool CanBreakGem(int strokes) const;
    void DecideAndSendHits();
    Routine Strike();
    void Break();

    const Ref<LemurGemController> gemCtrl;
    int hitCount = 0;
    bool canBreak = false;
    Action<> next;
};
