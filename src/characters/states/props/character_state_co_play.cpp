/*
 * Takes a character through getting ready, holding, starting and playing together with others, and
 * finally off the prop. A state hands the same effect and handlers to the next one, but Hold goes
 * on only when Unhold is called. On entering, a state looks up the clips of the character's place;
 * a missing clip is skipped and the sequence continues. Until Idle has settled, leaving counts as
 * canceling and frees the prop.
 */
#include "characters/states/props/character_state_co_play.h"
#include "characters/base/character_base.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/objects/go_helper.h"
#include <algorithm>

static TraitPropFXActorCoPlay::ActorPlay ClipsOfPlace(const TraitPropFXActorCoPlay& effect, size_t place) {
    return place < effect.actorPlaySets.size() ? effect.actorPlaySets[place] : TraitPropFXActorCoPlay::ActorPlay();
}

void CharacterStateCoPlaying::Enter() {
    // A negative index turns into a huge size_t, so it gives empty clips like any other place
    // without a set.
    clips = ClipsOfPlace(*effect, size_t(effect->actionPoint->GetOccupantIndex(character)));
    HideShadow();
}

bool CharacterStateCoPlaying::LoadClip(const std::string& clip) {
    return !clip.empty() && GOHelper::IsActive(effect) &&
           effect->EnsureActorAnimationLoaded(character, clips.animSet, clip);
}

void CharacterStateCoPlaying::OnPropAbandoned() {
    character->RemoveAnimSet(clips.animSet);
    if (!GOHelper::IsActive(effect)) return;
    // If one actor drops out during Hold, the effect goes on for those who remain. In any other
    // state, or when nobody is left, it stops.
    bool othersStillWait =
        effect->GetState() == TraitPropFXActorCoPlay::CoPlayState::Hold && effect->actionPoint->GetOccupantCount() > 0;
    if (!othersStillWait) effect->Stop();
}

Routine CharacterStateCoPlayReady::Run() {
    SendMessageToProp(effect, "OnPlayStart");
    effect->Play();
    if (LoadClip(clips.readyClip)) YIELD(PlayWholeClip(clips.animSet, clips.readyClip));
    ChangeToHold();
}

void CharacterStateCoPlayReady::ChangeToHold() { GoOnTo<CharacterStateCoPlayHold>(); }

Routine CharacterStateCoPlayHold::Run() {
    if (LoadClip(clips.holdClip)) YIELD(PlayWholeClip(clips.animSet, clips.holdClip));
}

void CharacterStateCoPlayHold::Unhold(bool cancel) {
    // After a cancel the state stays as it is, with `canceled` still true, so leaving it runs the
    // cancel handler.
    if (!cancel) GoOnTo<CharacterStateCoPlayStart>();
}

Routine CharacterStateCoPlayStart::Run() {
    if (LoadClip(clips.startClip)) YIELD(PlayWholeClip(clips.animSet, clips.startClip));
    GoOnTo<CharacterStateCoPlayIdle>();
}

Routine CharacterStateCoPlayIdle::Run() {
    SendMessageToProp(effect, "OnPlayIdle");
    if (LoadClip(clips.idleClip)) {
        character->ChangeCharacterAnimation(clips.animSet, clips.idleClip, /*reset=*/false, /*allowSameAnim=*/false);
        YIELD(WaitForSeconds(SettleSeconds));
    }
    canceled = false;
    Call(playHandler);
    if (effect && !effect->loopIdle) effect->Stop();
}

CharacterStateCoPlayEnd::CharacterStateCoPlayEnd(Ptr<TraitPropFXActorCoPlay> effect, Ptr<SceneObject> actionPoint)
    : CharacterStateOffProp(COPLAY_END, effect->actionPoint, actionPoint, nullptr, "OnPlayEnd"), effect(effect) {
    auto& points = effect->actionPoint->points;
    auto place = std::ranges::find(points, actionPoint, &TraitPropActionPointPlay::ActionPoint::end);
    // With two points and two clip sets, the second end point gives place 1. An unknown point
    // gives 2, which has no clips.
    clips = ClipsOfPlace(*effect, size_t(place - points.begin()));
}

Routine CharacterStateCoPlayEnd::Run() {
    if (GOHelper::IsActive(effect) && !clips.endClip.empty() &&
        effect->EnsureActorAnimationLoaded(character, clips.animSet, clips.endClip))
        YIELD(PlayWholeClip(clips.animSet, clips.endClip));
    // Unlike GetOff, this state doesn't move the model during the clip. Leave puts the character
    // at the end point.
    BecomeIdleAtOnce();
}

void CharacterStateCoPlayEnd::Leave() {
    character->RemoveAnimSet(clips.animSet);
    CharacterStateOffProp::Leave();
}
