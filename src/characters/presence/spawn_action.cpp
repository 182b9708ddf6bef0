/*
 * Builds the description from the character's state, the prop it occupies and the local UI.
 * GetSpawnAction asks ActionOnProp first and ActionAtPond only if that returns null, then adds the
 * UI state if it is one that other players show. ActionOnProp turns the kind of use and the type
 * of the prop's owner into a single route, which RouteMaker fills in. The character has to be the
 * local player's, because the pond and UI parts read the local screen.
 */
#include "characters/presence/spawn_action.h"
#include "characters/base/character_base.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/objects/identity.h"

namespace {
enum class PropUse { None, Sit, Lie, Play };

// Creates one route and stores the prop's number in it. Each route type has its own field for that
// number, so the caller passes a pointer to the member: with &FacilitySitRoute::FacilityId and
// number 5, the new route gets FacilityId 5.
struct RouteMaker {
    template<class Route> void operator()(Ref<Route>& route, int64_t Route::* prop) const {
        route = New<Route>();
        route->ActorId = actorID;
        route->SyncId = syncID;
        (*route).*prop = propNo;
    }
    // The initializer in ActionOnProp fills these by position. They share one type, so a change of
    // order would compile and mix up the IDs.
    int64_t actorID, syncID, propNo;
};
}

static PropUse LastingUseOfProp(Ptr<CharacterBase> character) {
    using enum E_CHARACTER_STATE;
    auto prop = character->GetOccupyingProp();
    if (!prop) return PropUse::None;
    // A play that doesn't loop ends by itself, so it isn't reported to players who arrive.
    auto playIf = [](bool loops) { return loops ? PropUse::Play : PropUse::None; };
    // The occupied prop isn't enough, because a place is reserved before the walk to it. A
    // character who is still walking there, or is getting up, falls to the default and counts as
    // not using the prop. The start states count as use already.
    switch (character->GetCurrentCharacterState()) {
    case SIT_START:
    case SIT_IDLE: return PropUse::Sit;
    case LIE_START:
    case LIE_IDLE: return PropUse::Lie;
    case PLAY_START:
    case PLAY_IDLE: return playIf(prop->Get<TraitPropFXActorPlay>()->loopIdle);
    case NPLAY_START:
    case NPLAY_IDLE: return playIf(prop->Get<TraitPropFXActorNPlay>()->GetPropPlayInfo(character).loopIdle);
    case COPLAY_READY:
    case COPLAY_HOLD:
    case COPLAY_START:
    case COPLAY_IDLE: return playIf(prop->Get<TraitPropFXActorCoPlay>()->loopIdle);
    default: return PropUse::None;
    }
}

static Ref<Orvo::SpawnAction> ActionOnProp(Ptr<CharacterBase> character, int64_t syncID) {
    using namespace Orvo;
    PropUse use = LastingUseOfProp(character);
    auto owner = use == PropUse::None ? nullptr : character->GetOccupyingProp()->object->GetInParents<Identity>();
    // Without a valid number, the other players couldn't find the prop, so its use isn't reported.
    if (!owner || owner->ID().No == InstanceID::Invalid) return nullptr;

    RouteMaker make{character->identity()->ID().No, syncID, owner->ID().No};
    auto action = New<SpawnAction>();
    switch (owner->ID().Type) {
    case IdentifierType::FieldDeco:
        if (use == PropUse::Sit) make(action->FieldDecoSit, &FieldDecoSitRoute::FieldDecoId);
        if (use == PropUse::Lie) make(action->FieldDecoLie, &FieldDecoLieRoute::FieldDecoId);
        if (use == PropUse::Play) make(action->FieldDecoPlay, &FieldDecoPlayRoute::FieldDecoId);
        return action;
    case IdentifierType::Facility:
        if (use == PropUse::Sit) make(action->FacilitySit, &FacilitySitRoute::FacilityId);
        if (use == PropUse::Lie) make(action->FacilityLie, &FacilityLieRoute::FacilityId);
        if (use == PropUse::Play) make(action->FacilityPlay, &FacilityPlayRoute::FacilityId);
        return action;
    case IdentifierType::Furniture:
        if (use == PropUse::Sit) make(action->FurnitureSit, &FurnitureSitRoute::FurnitureId);
        if (use == PropUse::Lie) make(action->FurnitureLie, &FurnitureLieRoute::FurnitureId);
        if (use == PropUse::Play) make(action->FurniturePlay, &FurniturePlayRoute::FurnitureId);
        return action;
    default: return nullptr;
    }
}

static Ref<Orvo::SpawnAction> ActionAtPond(Ptr<CharacterBase> character, int64_t syncID) {
    using enum E_CHARACTER_STATE;
    auto fishing = As<UIStatePondFishing>(UIManager::Instance().GetUIStateBase());
    bool hasLineOut =
        character->IsInState({POND_FISHING_CAST, POND_FISHING_HOLD, POND_FISHING_RELEASE, POND_FISHING_PULL});
    if (!fishing || !fishing->GetCastPayload() || !hasLineOut) return nullptr;
    auto action = New<Orvo::SpawnAction>();
    // The cast is reported even if the character is already pulling. Its replay as a spawn action
    // skips the walk and the throw and goes straight to holding the rod.
    action->PondFishingCast = fishing->GetCastPayload();
    action->PondFishingCast->SyncId = syncID;
    return action;
}

Ref<Orvo::SpawnAction> GetSpawnAction(Ptr<CharacterBase> character, int64_t syncID) {
    auto action = ActionOnProp(character, syncID);
    if (!action) action = ActionAtPond(character, syncID);
    const UIState state = UIManager::Instance().GetCurrentState();
    if (state != UIState::GUIView && state != UIState::BeautyShop) return action;
    // The UI state is reported even if the character is doing nothing else that lasts.
    if (!action) action = New<Orvo::SpawnAction>();
    // This route has no sync ID, because the players who don't receive it would notice a gap in the IDs.
    action->UpdateState = New<Orvo::UpdateStateRoute>();
    action->UpdateState->ActorId = character->identity()->ID().No;
    action->UpdateState->UIState = Name(state);
    return action;
}
