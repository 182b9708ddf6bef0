#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "characters/base/character_base.h"
#include "characters/states/props/character_state_co_play.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include <algorithm>

FIELDS(TraitPropFXActorCoPlay::ActorPlay, animSet, readyClip, holdClip, startClip, idleClip, endClip)
COMPONENT(TraitPropFXActorCoPlay, TraitPropFXActor, (actorPlaySets, loopIdle))

static Ref<CharacterStateCoPlayHold> HoldOf(Ptr<CharacterBase> actor) {
    return actor ? As<CharacterStateCoPlayHold>(actor->GetCharacterStateManager()->GetCurrentState()) : nullptr;
}

void TraitPropFXActorCoPlay::Play() {
    if (playState != CoPlayState::None) return;
    playState = CoPlayState::Hold;
    StartRoutine(StartWhenAllHold());
}

Routine TraitPropFXActorCoPlay::StartWhenAllHold() {
    while (!std::ranges::all_of(actionPoint->GetOccupantSlots(), [](auto actor) { return bool(HoldOf(actor)); }))
        YIELD();
    playState = CoPlayState::Play;
    for (auto actor : actionPoint->GetOccupantSlots()) HoldOf(actor)->Unhold(/*cancel=*/false);
}

void TraitPropFXActorCoPlay::Stop() {
    if (playState != CoPlayState::Hold && playState != CoPlayState::Play) return;
    playState = CoPlayState::End;
    StopAllRoutines();
    StartRoutine(EndForAll());
}

void TraitPropFXActorCoPlay::Stop(Ptr<CharacterBase>, Action<> unplayHandler) {
    stopHandlers.push_back(unplayHandler);
    Stop();
}

Routine TraitPropFXActorCoPlay::EndForAll() {
    YIELD(); // not within the change of state that has asked for it
    std::vector<Ptr<CharacterBase>> actors = actionPoint->GetOccupantSlots();
    for (size_t i = 0; i < actors.size(); ++i)
        if (actors[i]) actors[i]->ChangeState(New<CharacterStateCoPlayEnd>(Ptr(this), actionPoint->points[i].end));
    auto isEnding = [](auto actor) {
        return actor && actor->GetCurrentCharacterState() == E_CHARACTER_STATE::COPLAY_END;
    };
    while (std::ranges::any_of(actors, isEnding)) YIELD();
    playState = CoPlayState::None;
    for (auto& handler : std::exchange(stopHandlers, {})) Call(handler);
}
