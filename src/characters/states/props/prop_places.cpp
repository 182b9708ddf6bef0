/*
 * Books a place on a prop and later picks the state that gets the character onto it.
 * ReservePlaceOn needs a start point, a prop that admits another user and a successful OccupyProp,
 * in that order. NewStateOfGettingOn goes by the action point's type first, then by the effects on
 * the prop.
 */
#include "characters/states/props/prop_places.h"
#include "characters/base/character_base.h"
#include "characters/states/props/character_state_co_play.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_play.h"
#include "characters/states/props/character_state_sit.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"

// True doesn't promise a free place, because OccupyProp can still refuse. Only co-play has a
// condition of its own here.
static bool AdmitsAnother(Ptr<TraitPropActionPoint> prop) {
    if (As<TraitPropActionPointSeats>(prop)) return true;
    if (prop->Get<TraitPropFXActorPlay>() || prop->Get<TraitPropFXActorNPlay>()) return true;
    auto together = prop->Get<TraitPropFXActorCoPlay>();
    if (!together) return false;
    // Must come before CanJoin, which would otherwise judge the play as it was before the
    // clearing.
    together->ClearNoActorPlay();
    return together->CanJoin();
}

Ptr<SceneObject> ReservePlaceOn(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> prop) {
    character->EnsurePartsLoaded();
    auto startPoint = prop->GetStartPoint(character->object->WorldPosition());
    if (!startPoint || !AdmitsAnother(prop)) return nullptr;
    if (character->OccupyProp(prop, startPoint)) return startPoint;
    character->UnoccupyProp();
    return nullptr;
}

Ref<CharacterState> NewStateOfGettingOn(
    Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> startPoint, Action<> onSettled, Action<> onCanceled) {
    if (As<TraitPropActionPointSit>(prop)) return New<CharacterStateSitStart>(prop, startPoint, onSettled, onCanceled);
    if (As<TraitPropActionPointLie>(prop)) return New<CharacterStateLieStart>(prop, startPoint, onSettled, onCanceled);
    if (auto alone = prop->Get<TraitPropFXActorPlay>())
        return New<CharacterStatePlayStart>(alone, onSettled, onCanceled, /*endHandler=*/nullptr);
    if (auto sideBySide = prop->Get<TraitPropFXActorNPlay>())
        return New<CharacterStateNPlayStart>(sideBySide, onSettled, onCanceled, /*endHandler=*/nullptr);
    // Whatever matched no case above is taken for co-play, so a new kind of prop needs its own
    // case before this line.
    return New<CharacterStateCoPlayReady>(prop->Get<TraitPropFXActorCoPlay>(), onSettled, onCanceled);
}
