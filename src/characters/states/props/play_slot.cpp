/*
 * Forwards each operation to one of two effects: to `several` if it is set, otherwise to `single`.
 * Per-place calls on `several` pass `index`, so a slot built without one needs SetIndexFor before
 * it plays, stops or reads clips. For a single place, the index plays no part.
 */
#include "characters/states/props/play_slot.h"
#include "characters/base/character_base.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"

void PlaySlot::SetIndexFor(Ptr<CharacterBase> actor) {
    if (several) index = several->actionPoint->GetOccupantIndex(actor);
}

// Gives null if neither pointer is set, so callers can test this before using the methods that go
// straight to `single`.
Ptr<Component> PlaySlot::Effect() const { return several ? Ptr<Component>(several) : Ptr<Component>(single); }

Ptr<TraitPropActionPoint> PlaySlot::ActionPoint() const { return several ? several->actionPoint : single->actionPoint; }

PlaySlot::Clips PlaySlot::ActorClips() const {
    if (!several) return {single->actorAnimSet, single->actorStartClip, single->actorIdleClip, single->actorEndClip};
    auto clips = several->GetActorPlayInfo(index);
    return {clips.animSet, clips.startClip, clips.idleClip, clips.endClip};
}

bool PlaySlot::HasLoopingIdle() const { return several ? several->GetPropPlayInfo(index).loopIdle : single->loopIdle; }

bool PlaySlot::LoadClip(Ptr<CharacterBase> actor, const std::string& clip) const {
    // An empty name means that the actor has no such clip, so the effect isn't asked to load one.
    if (clip.empty()) return false;
    return several ? several->EnsureActorAnimationLoaded(actor, clip) : single->EnsureActorAnimationLoaded(actor, clip);
}

void PlaySlot::Play(Ptr<CharacterBase> actor) const {
    if (several) {
        several->SetActorHint(actor->Gender());
        several->Play(index);
    } else {
        single->SetActorHint(actor->Gender());
        single->Play();
    }
}

void PlaySlot::Stop() const {
    if (several)
        several->Stop(index);
    else
        single->Stop();
}
