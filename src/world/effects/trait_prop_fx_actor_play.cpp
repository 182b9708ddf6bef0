/*
 * Adapts the shared actor effect to a single actor: the prop's clips always play as point 0, and
 * the actor's set comes from `actorAnimSet`.
 */
#include "world/effects/trait_prop_fx_actor_play.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"

COMPONENT(TraitPropFXActorPlay, TraitPropFXActor,
    (actorAnimSet, actorStartClip, actorIdleClip, actorEndClip, loopIdle, anim, startClip, idleClip, endClip))

bool TraitPropFXActorPlay::EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName) {
    return TraitPropFXActor::EnsureActorAnimationLoaded(actor, actorAnimSet, clipName);
}
