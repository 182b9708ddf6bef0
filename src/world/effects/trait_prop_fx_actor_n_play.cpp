/*
 * Maps action points to clips: entry i of `actorPlaySets` and of `propPlaySets` belongs to point i
 * of `actionPoint`. The overloads that take an actor first ask `actionPoint` for the actor's
 * index, so it must be set. The prop's entries go to `BeginAt` in the base class, while the
 * actor's entries name the animation set to load and are handed out to callers.
 */
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point_play.h"

FIELDS(TraitPropFXActorNPlay::ActorPlay, animSet, startClip, idleClip, endClip)
FIELDS(TraitPropFXActorNPlay::PropPlay, loopIdle, anim, startClip, idleClip, endClip)
COMPONENT(TraitPropFXActorNPlay, TraitPropFXActor, (actorPlaySets, propPlaySets))

TraitPropFXActorNPlay::ActorPlay TraitPropFXActorNPlay::GetActorPlayInfo(int index) const {
    // The cast turns a negative index into a huge number, so it fails the same test as an index
    // past the end.
    return size_t(index) < actorPlaySets.size() ? actorPlaySets[size_t(index)] : ActorPlay();
}

TraitPropFXActorNPlay::ActorPlay TraitPropFXActorNPlay::GetActorPlayInfo(Ptr<CharacterBase> actor) const {
    return GetActorPlayInfo(actionPoint->GetOccupantIndex(actor));
}

TraitPropFXActorNPlay::PropPlay TraitPropFXActorNPlay::GetPropPlayInfo(int index) const {
    return size_t(index) < propPlaySets.size() ? propPlaySets[size_t(index)] : PropPlay();
}

TraitPropFXActorNPlay::PropPlay TraitPropFXActorNPlay::GetPropPlayInfo(Ptr<CharacterBase> actor) const {
    return GetPropPlayInfo(actionPoint->GetOccupantIndex(actor));
}

void TraitPropFXActorNPlay::Stop() {
    for (int index = 0; index < int(actionPoint->points.size()); ++index) Stop(index);
}

bool TraitPropFXActorNPlay::EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName) {
    return TraitPropFXActor::EnsureActorAnimationLoaded(actor, GetActorPlayInfo(actor).animSet, clipName);
}
