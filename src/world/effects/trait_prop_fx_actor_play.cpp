#include "world/effects/trait_prop_fx_actor_play.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"

COMPONENT(TraitPropFXActorPlay, TraitPropFXActor, (actorAnimSet, actorStartClip, actorIdleClip, actorEndClip, loopIdle))

bool TraitPropFXActorPlay::EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName) {
    return TraitPropFXActor::EnsureActorAnimationLoaded(actor, actorAnimSet, clipName);
}
