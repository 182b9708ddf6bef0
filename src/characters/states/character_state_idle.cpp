/*
 * Lets a character stand still, alone or turned towards a target. Both watching routines call
 * KeepFacingTarget again and again, and it keeps the progress of a turn between the calls. Plain
 * idling and IDLE_LOOK_AT give way to walking when there is somewhere to go, but STAND_LOOK_AT
 * doesn't check for that.
 */
#include "characters/states/character_state_idle.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/states/character_state_walk.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"

void CharacterStateIdle::Update() {
    if (character->HasSomewhereToGo()) manager->ChangeState(New<CharacterStateWalk>());
}

void CharacterStateIdleForEmotion::Leave() { character->StopFacialExpression(); }

void CharacterStateWatching::Enter() {
    PlayOnEnter("idle01");
    // Without a target, this is also the wanted angle, so no turn begins.
    targetAngle = character->targetAngle;
}

bool CharacterStateWatching::KeepFacingTarget(const char* turnClip) {
    constexpr float smallTurn = 5;
    float wanted = target ? MathFunctions::GetTargetAngle(character, target->currentPosition) : targetAngle;
    // A turn that has begun is finished before a new angle counts. At 2.5 turns per second it
    // takes 0.4 seconds, whatever its size: after 0.1 seconds, `turned` is 0.25.
    if (!turning && wanted != targetAngle) {
        targetAngle = wanted;
        // Wrapping finds the short way round. From 359 to 1 degrees, the difference of -358
        // becomes 2, which is a small turn.
        if (std::abs(WrapAngle(wanted - character->currentAngle)) < smallTurn) {
            character->targetAngle = wanted;
            return true;
        }
        turning = true;
        turned = 0;
        initialAngle = character->currentAngle;
        if (turnClip) Play(turnClip);
    }
    if (!turning) return false;
    turned += Time::delta * CharacterStateTurn::TurnsPerSecond;
    character->targetAngle = LerpAngle(initialAngle, targetAngle, turned);
    turning = turned < 1;
    if (!turning) Play("idle01");
    return false;
}

Routine CharacterStateIdleLookAt::Run() {
    while (!character->HasSomewhereToGo()) {
        if (KeepFacingTarget("walk01"))
            YIELD(WaitForSeconds(RestSeconds));
        else
            YIELD();
    }
    manager->ChangeState(New<CharacterStateWalk>());
}

float CharacterStateStandLookAt::PlayRandomGesture() {
    constexpr int firstGesture = 1007, gestures = 3; // rows in the table of emotions
    auto emotion = Row<Blueprint::Emotion>(firstGesture + Random::Range(0, gestures));
    // A missing row gives a wait of 0, so the routine just goes on.
    return emotion ? Play(ClipOfEmotion(CharacterHelper::GetEmotionState(emotion->State))) : 0;
}

Routine CharacterStateStandLookAt::Run() {
    for (float untilGesture = Random::Range(4.f, 7.f);;) {
        if (KeepFacingTarget(nullptr)) YIELD(WaitForSeconds(RestSeconds));
        // Only one frame is subtracted per pass, so the length of a gesture doesn't use up the
        // time until the next one.
        untilGesture -= Time::delta;
        if (untilGesture < 0) {
            untilGesture = Random::Range(2.f, 5.f);
            YIELD(WaitForSeconds(PlayRandomGesture()));
            Play("idle01");
        }
        YIELD();
    }
}
