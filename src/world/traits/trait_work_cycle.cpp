/*
 * Lets the clips follow the wanted state. SetWorking only records the wish and switches the
 * particle, while Follow plays the clips until `shown` has caught up.
 */
#include "world/traits/trait_work_cycle.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"

COMPONENT(TraitWorkCycle, Component, (particle))

void TraitWorkCycle::OnEnable() {
    shown = false; // disabling has stopped its clips and routines
    SetWorking(wanted);
}

void TraitWorkCycle::SetWorking(bool works) {
    wanted = works;
    if (particle) particle->SetActive(works);
    if (object->Active() && shown != wanted) StartUnlessRunning(following, Follow());
}

Routine TraitWorkCycle::Follow() {
    // If the machine is switched off during "start", the loop notices after the wait and plays
    // "end". Off and on again within that time needs no further clip.
    while (shown != wanted) {
        shown = wanted;
        YIELD(WaitForSeconds(Play(shown ? "start" : "end")));
        Play(shown ? "produce" : "idle01");
    }
}

float TraitWorkCycle::Play(const std::string& clipName) {
    auto player = Get<ClipPlayer>();
    auto clip = player->State(clipName);
    if (!clip) return 0;
    player->Stop();
    player->Play(clipName);
    return clip->Length();
}
