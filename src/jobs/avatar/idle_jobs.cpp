/*
 * Polls a character once per frame until it is idle, then runs the given job inside the waiting
 * one. The overloads that take a function wrap it with LambdaJob and share the same wait.
 */
#include "jobs/avatar/idle_jobs.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/jobs/job_queue.h"

static bool IsIdle(const CharacterBase& character) {
    // Checked first, because an emotion makes even a standing character busy.
    if (character.GetEmotionState() != E_EMOTION_STATE::DEFAULT) return false;
    switch (character.GetCurrentCharacterState()) {
    case E_CHARACTER_STATE::IDLE:
    case E_CHARACTER_STATE::IDLE_LOOK_AT:
    case E_CHARACTER_STATE::WALK:
    case E_CHARACTER_STATE::RUN:
    case E_CHARACTER_STATE::TALKING: return true;
    // States that aren't listed count as busy, so a new state delays jobs until it is added above.
    default: return false;
    }
}

namespace Jobs {
Routine WaitForCharacterIdleJob(Ptr<CharacterBase> character, Routine job) {
    while (!IsIdle(*character)) YIELD();
    // Reached without a pause if the character is idle at the first check.
    YIELD(job);
}

Routine WaitForPlayerCharacterIdleJob(Routine job) {
    YIELD(WaitForCharacterIdleJob(AvatarManager::Instance().GetPlayerCharacter(), job));
}

Routine WaitForCharacterIdleJob(Ptr<CharacterBase> character, Action<> job) {
    return WaitForCharacterIdleJob(character, LambdaJob(job));
}

Routine WaitForPlayerCharacterIdleJob(Action<> job) { return WaitForPlayerCharacterIdleJob(LambdaJob(job)); }
}
