/*
 * Runs a character's play on a prop, whether it plays alone or in one of several slots. Start
 * plays its clip and hands over to Idle, which settles, calls `playHandler` and either stays in
 * its loop or goes on to End. End lets the current loop finish, plays the last clip and leaves the
 * prop. The slot hides the difference between both kinds of props, apart from the choice of the
 * next state.
 */
#include "characters/states/props/character_state_play.h"
#include "characters/base/character_base.h"
#include "world/objects/go_helper.h"

void CharacterStatePlaying::Enter() {
    slot.SetIndexFor(character);
    clips = slot.ActorClips();
    HideShadow();
}

void CharacterStatePlaying::OnPropAbandoned() {
    if (GOHelper::IsActive(slot.Effect())) slot.Stop();
    character->RemoveAnimSet(clips.animSet);
}

Routine CharacterStatePlayStart::Run() {
    SendMessageToProp(slot.Effect(), "OnPlayStart");
    slot.Play(character);
    if (slot.LoadClip(character, clips.start)) YIELD(PlayWholeClip(clips.animSet, clips.start));
    if (slot.IsOneOfSeveral())
        ContinueWith(New<CharacterStateNPlayIdle>(slot.Several(), playHandler, cancelHandler, endHandler));
    else
        ContinueWith(New<CharacterStatePlayIdle>(slot.Single(), playHandler, cancelHandler, endHandler));
}

Routine CharacterStatePlayIdle::Run() {
    SendMessageToProp(slot.Effect(), "OnPlayIdle");
    // Returns with `canceled` still true, so leaving the state later frees the prop and runs the
    // cancel handler.
    if (!GOHelper::IsActive(slot.Effect())) co_return;
    if (slot.LoadClip(character, clips.idle)) {
        character->ChangeCharacterAnimation(clips.animSet, clips.idle, reset, /*allowSameAnim=*/false);
        YIELD(WaitForSeconds(SettleSeconds));
    }
    canceled = false;
    Call(playHandler);
    // The handler may have ended this state, and a second change must not follow. With a looping
    // idle, the state waits to be changed from outside.
    if (Invalid || slot.HasLoopingIdle()) co_return;
    // When play ends on its own, the character gets off at the front and no `unplayHandler` is
    // passed.
    auto end = slot.ActionPoint()->GetEndPoint(character, PropActionPointDirection::Front);
    if (slot.IsOneOfSeveral())
        manager->ChangeState(New<CharacterStateNPlayEnd>(slot.Several(), end, slot.Index(), nullptr, endHandler));
    else
        manager->ChangeState(New<CharacterStatePlayEnd>(slot.Single(), end, nullptr, endHandler));
}

CharacterStatePlayEnd::CharacterStatePlayEnd(
    E_CHARACTER_STATE id, PlaySlot slot, Ptr<SceneObject> actionPoint, Action<> unplayHandler, Action<> endHandler)
    : CharacterStateOffProp(id, slot.ActionPoint(), actionPoint, unplayHandler, "OnPlayEnd"), slot(slot),
      clips(slot.ActorClips()), endHandler(endHandler) {}

void CharacterStatePlayEnd::Enter() {
    CharacterStateOffProp::Enter();
    if (GOHelper::IsActive(slot.Effect())) slot.Stop();
    // Without an end point, the character is put at the prop's own position with angle 0.
    if (actionPoint) return;
    endPos = traitActionPoint->object->WorldPosition();
    endAngle = 0;
}

Routine CharacterStatePlayEnd::Run() {
    if (GOHelper::IsActive(slot.Effect())) {
        // If 1.5 seconds of the idle clip remain, the end clip starts 1.5 seconds later. Without
        // an idle clip there is no wait.
        float restOfLoop = clips.idle.empty() ? 0 : character->GetRemainedPlayingLength(clips.animSet, clips.idle);
        if (restOfLoop > 0) YIELD(WaitForSeconds(restOfLoop));
        if (slot.LoadClip(character, clips.end)) {
            // Runs only if there is an end clip to play; otherwise the character becomes idle
            // without this call.
            Call(endHandler);
            if (Invalid) co_return;
            YIELD(PlayWholeClip(clips.animSet, clips.end));
        }
    }
    BecomeIdleAtOnce();
}

void CharacterStatePlayEnd::Leave() {
    // Done here rather than in Run, so that an interrupted state removes the set too.
    character->RemoveAnimSet(clips.animSet);
    CharacterStateOffProp::Leave();
}
