/*
 * Runs a performance that several characters give together at a prop, through the states None,
 * Hold, Play and End. Play opens the hold phase, which waits for all places to fill; then the prop
 * waits until its actors are holding, releases them and plays its own clips. Stop leads to End,
 * which sends the actors to their end points and returns to None. The phases are queued routines,
 * and playState can change while they wait, so they test it again before going on.
 */
#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "characters/base/character_base.h"
#include "characters/states/props/character_state_co_play.h"
#include "core/game/server_clock.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"
#include <algorithm>

FIELDS(TraitPropFXActorCoPlay::ActorPlay, animSet, readyClip, holdClip, startClip, idleClip, endClip)
COMPONENT(TraitPropFXActorCoPlay, TraitPropFXActor,
    (actorPlaySets, loopIdle, anim, readyClip, holdClip, startClip, idleClip, endClip, holdTimeOutInSec))

static Ref<CharacterStateCoPlayHold> HoldStateOf(Ptr<CharacterBase> actor) {
    // Null for a missing actor as well as for one in another state, so the result also serves as a
    // test.
    return actor ? As<CharacterStateCoPlayHold>(actor->GetCharacterStateManager()->GetCurrentState()) : nullptr;
}

bool TraitPropFXActorCoPlay::IsFull() const {
    return actionPoint->GetOccupantCount() == int(actionPoint->points.size());
}

bool TraitPropFXActorCoPlay::AreAllActorsHolding() const {
    // Free places don't count against it, so this is also true when nobody is there.
    return std::ranges::all_of(
        actionPoint->GetOccupantSlots(), [](auto actor) { return !actor || HoldStateOf(actor); });
}

bool TraitPropFXActorCoPlay::CanJoin() const {
    // Joining is possible before the performance and while it waits for actors, but not once Play
    // or End has begun.
    return (playState == CoPlayState::None || playState == CoPlayState::Hold) && !IsFull();
}

void TraitPropFXActorCoPlay::ClearNoActorPlay() {
    // With no actors left there is nobody to send to an end point, so the end phase is skipped.
    if (playState == CoPlayState::Play && actionPoint->GetOccupantCount() == 0) Reset();
}

void TraitPropFXActorCoPlay::Play() {
    if (!On()) return;
    TraitPropFX::Play();
    // Another actor who joins during Hold changes nothing here, so the time limit isn't extended.
    if (playState == CoPlayState::None) SetState(CoPlayState::Hold);
}

void TraitPropFXActorCoPlay::Stop(Ptr<CharacterBase> actor, Action<> unplayHandler) {
    // Stored even if the end is already under way, so that this actor's handler is called with the
    // others when it is over.
    if (actor) stopHandlers.emplace_back(actor, unplayHandler);
    // In None, a call without an actor has no effect. With an actor the end phase still runs,
    // because it is what calls the handler.
    bool nothingToEnd = playState == CoPlayState::None && !actor;
    // SetState returns false if the state is already End, so several actors who stop together
    // queue only one ending.
    if (!nothingToEnd && SetState(CoPlayState::End)) Queue()->Enqueue(EndPlayForAll());
}

void TraitPropFXActorCoPlay::Reset() {
    TraitPropFXActor::Reset();
    ClearTimeOut();
    CallStopHandlers();
    // The handlers have been called by now, without waiting for an end clip. The animation is
    // reset only if a performance was under way.
    if (std::exchange(playState, CoPlayState::None) != CoPlayState::None) ResetAnimation(anim);
}

// ---- states

bool TraitPropFXActorCoPlay::SetState(CoPlayState state) {
    // The new state is stored before anything is started, because the phases below test playState.
    if (std::exchange(playState, state) == state) return false;
    // Each change of state ends the hold time limit, so it can't run out during Play or End.
    ClearTimeOut();
    if (state == CoPlayState::Hold) StartHoldPhase();
    if (state == CoPlayState::Play) Queue()->Enqueue(PlayWhenAllHold());
    return true;
}

void TraitPropFXActorCoPlay::ClearTimeOut() {
    if (auto trigger = Get<TraitTimeTrigger>()) trigger->StopAll();
}

void TraitPropFXActorCoPlay::StartHoldPhase() {
    // The actors may already have left. Stop then calls SetState from within SetState, and
    // playState is End when the outer call returns.
    if (actionPoint->GetOccupantCount() == 0) return Stop();
    Queue()->Enqueue(HoldUntilFull());
    GetOrAdd<TraitTimeTrigger>()->Run(
        ServerClock->Now() + Seconds(holdTimeOutInSec), GOAction<>::New(object)->OnLive([SELF] { OnHoldTimeOut(); }));
}

Routine TraitPropFXActorCoPlay::HoldUntilFull() {
    YIELD(WaitForSeconds(PlayPhase(anim, readyClip, "readyClip")));
    YIELD(PlayOneRound(anim, holdClip, "holdClip"));
    while (playState == CoPlayState::Hold && !IsFull()) YIELD();
    // The wait also ends if the state changes, for example through Stop. Play may follow only if
    // the prop is still holding.
    if (playState == CoPlayState::Hold) SetState(CoPlayState::Play);
}

Routine TraitPropFXActorCoPlay::PlayWhenAllHold() {
    while (playState == CoPlayState::Play && !AreAllActorsHolding()) YIELD();
    if (playState != CoPlayState::Play) co_return;
    // Loops over a copy, so that an actor who loses its place while being released doesn't disturb
    // the loop.
    for (auto actor : std::vector(actionPoint->GetOccupantSlots()))
        if (auto hold = HoldStateOf(actor)) hold->Unhold(/*cancel=*/false);
    YIELD();
    YIELD(WaitForSeconds(PlayPhase(anim, startClip, "startClip")));
    YIELD(PlayOneRound(anim, idleClip, "idleClip"));
    // With loopIdle, the performance goes on until something else stops it.
    if (!loopIdle) Stop();
}

Routine TraitPropFXActorCoPlay::EndPlayForAll() {
    YIELD(); // waits until the state change that called Stop is finished
    YIELD(WaitForRoundEnd(anim, idleClip));
    // Read only after the waits, so actors who left in the meantime are not sent to an end point.
    // Slot i matches entry i of points.
    std::vector<Ptr<CharacterBase>> actors = actionPoint->GetOccupantSlots();
    for (size_t i = 0; i < actors.size(); ++i)
        if (actors[i]) actors[i]->ChangeState(New<CharacterStateCoPlayEnd>(Ptr(this), actionPoint->points[i].end));
    YIELD();
    YIELD(WaitForSeconds(PlayEndClip(anim, endClip)));
    // Set before the handlers are called, so that they find the prop open for joining again if a
    // place is free.
    playState = CoPlayState::None;
    CallStopHandlers();
    TraitPropFX::Stop();
}

void TraitPropFXActorCoPlay::CallStopHandlers() {
    // The list is emptied before the loop, so a handler that calls Stop adds to a new list, not to
    // the one in use. Handlers of destroyed actors are dropped.
    for (auto& [actor, handler] : std::exchange(stopHandlers, {}))
        if (actor) Call(handler);
}
