/*
 * Turns a route into calls on the character of the player who sent it. BeginReplay picks a handler
 * by the route's type. The handler either returns Over at once, or starts a walk or a state and
 * returns UnderWay, and then the queue stands still until replay.finish is called. Routes onto
 * props go through OnUse, which finds the prop, reserves a place and walks there, while routes off
 * props start from the prop that the character occupies. A route that doesn't fit the scene or the
 * character's state is skipped with Over.
 */
#include "characters/presence/route_replays.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/players/friend_character.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/props/character_state_lie.h"
#include "characters/states/props/character_state_play.h"
#include "characters/states/props/character_state_sit.h"
#include "characters/states/props/prop_places.h"
#include "characters/states/work/character_state_pickaxe_lemur_gem.h"
#include "characters/states/work/character_state_pond_fishing.h"
#include "core/resources/layer_def.h"
#include "features/main_hud/locators/friend_locator_widget.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/session/ui_state.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/action_points/trait_prop_fx_actor_co_play.h"
#include "world/buildings/facility_manager.h"
#include "world/buildings/facility_object.h"
#include "world/decorations/field_deco_manager.h"
#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "world/effects/trait_prop_fx_actor_play.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/interiors/workshop_interiors.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_gem_controller.h"
#include "world/objects/go_helper.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include <cmath>

// Decorations and facilities are found by number, furniture by the whole ID. An ID of another type
// also ends up in the furniture lookup.
Ptr<ModelHolder> FindProp(InstanceID id) {
    auto holderOf = [](auto ctrl) { return ctrl ? Ptr<ModelHolder>(ctrl->Object) : nullptr; };
    if (id.Type == IdentifierType::FieldDeco) return holderOf(FieldDecoManager::Instance().Ctrls.GetOrNull(id.No));
    if (id.Type == IdentifierType::Facility) return holderOf(FacilityManager::Instance().Ctrls.GetOrNull(id.No));
    return holderOf(At(FurnitureManager::Instance().Ctrls, id));
}

namespace RouteReplays {
using enum ReplayProgress;

// ---- walking

static ReplayProgress OnPositionMove(const Replay& replay, const Orvo::PositionMoveRoute& move) {
    // A target closer than this counts as the current position, so the character stops and turns
    // without a walk. From (3, 4), a target of (3.005, 4) is 0.005 away and causes a turn, while
    // (3.5, 4) causes a walk. If no ground is found at the target, the route has no effect.
    constexpr float samePlace = 0.01f;
    auto character = replay.character;
    Vec2 place = ToEngineVector2(move.TarPos);
    if (Length(place - character->currentPosition) < samePlace) {
        character->StopPathMove(/*lookAtCamera=*/false);
        character->TurnTo(move.TarAngle);
    } else if (auto ground = MathFunctions::FindGroundAt(place))
        character->MoveAndTurnToward(*ground, move.StopDistance, move.TarAngle, /*turnToBackward=*/false, nullptr,
            nullptr, ReleasePropOptions::None, move.FastMove ? MoveToOptions::FastMove : MoveToOptions::None);
    return Over; // the next route doesn't wait for the end of the walk
}

// ---- onto props

static void WalkOnto(const Replay& replay, Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> startPoint) {
    // Releases the prop only if it is still the occupied one, because the character may have lost
    // it or taken another during the walk. finish is called in both cases, or the queue would keep
    // waiting.
    auto giveUp = [replay, prop] {
        if (replay.character->GetOccupyingProp() == prop) replay.character->UnoccupyProp();
        replay.finish();
    };
    auto getOn = [=] {
        // The place was reserved before the walk, but TakePlaceOn can give it to somebody else in
        // the meantime, so it is checked again on arrival.
        if (!replay.character->StillOccupies(prop)) return giveUp();
        replay.character->ChangeState(NewStateOfGettingOn(prop, startPoint, replay.finish, replay.finish), giveUp);
    };
    replay.character->MoveToTransform(startPoint, /*turnToBackward=*/false, getOn, giveUp);
}

// Returns the character that has to leave a full prop to make room, or null if none does. If two players take the last
// free place at the same moment, the one with the lower avatar ID keeps it on every screen. If the local player is
// still walking there, the others don't know about it, so that player gives way to anybody.
static Ptr<CharacterBase> OccupantToDisplace(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> prop) {
    // Ends up as the character with the highest avatar ID among the newcomer and the players on
    // the prop. With occupants 12 and 30, newcomer 20 displaces 30, but newcomer 40 displaces
    // nobody and gets no place. Occupants that aren't players keep theirs. The loop has no bound
    // of its own and relies on GetOccupant returning null after the last occupant.
    Ptr<CharacterBase> last = character;
    auto number = [](auto& who) { return who->identity()->ID().No; };
    for (int place = 0; auto other = prop->GetOccupant(place); ++place) {
        bool isPlayer = bool(As<PlayerCharacter>(other));
        if (isPlayer && !CharacterHelper::IsPropAttachedState(other->GetCurrentCharacterState())) return other;
        if ((isPlayer || As<FriendCharacter>(other)) && number(other) > number(last)) last = other;
    }
    return last == character ? nullptr : last;
}

// If the local player is still walking to one of several seats, a character who has already got there may choose first,
// and the player takes another seat. That way everybody sits on the same seat on all screens.
static Ptr<SceneObject> ReserveBeforePlayer(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> prop) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    const bool isOnHisWay = As<TraitPropActionPointSeats>(prop) && player && player->StillOccupies(prop) &&
                            !CharacterHelper::IsPropAttachedState(player->GetCurrentCharacterState());
    const Vec3 place = isOnHisWay ? player->object->WorldPosition() : Vec3();
    auto wanted = isOnHisWay && prop->GetStartPoint(place) ? prop->GetEndPoint(player, place) : nullptr;
    // The player has to let go before the other character reserves, or the player's own seat would
    // not be free to choose. Afterwards the player asks for the same place again, and holds none
    // if OccupyProp refuses.
    if (wanted) player->UnoccupyProp();
    auto startPoint = ReservePlaceOn(character, prop);
    if (wanted && !player->OccupyProp(prop, wanted)) player->UnoccupyProp();
    return startPoint;
}

static Ptr<SceneObject> TakePlaceOn(Ptr<CharacterBase> character, Ptr<TraitPropActionPoint> prop) {
    auto startPoint = ReserveBeforePlayer(character, prop);
    // A failed reservation alone doesn't prove that the prop is full. Somebody is displaced only
    // if GetStartPoint finds nothing from the character's position either.
    bool isFull = !startPoint && !prop->GetStartPoint(character->object->WorldPosition());
    auto other = isFull ? OccupantToDisplace(character, prop) : nullptr;
    if (!other) return startPoint;
    other->StopPathMove(/*lookAtCamera=*/false);
    other->ChangeState(New<CharacterStateIdle>());
    other->UnoccupyProp();
    // Comes after the player has left the prop, because the message describes what the character
    // is doing now. It tells the other players that the place was given up.
    if (As<PlayerCharacter>(other)) other->Get<CharacterNetSync>()->NotifySpawnToAll();
    return ReservePlaceOn(character, prop);
}

// Moves the character back to the position that its player sent, because the seat is found by that position. If the
// prop appeared after the character, it may have pushed the character aside.
static void MoveToSentPlace(Ptr<CharacterBase> character) {
    auto avatar = AvatarManager::Instance().GetAvatar(character->identity()->ID().No);
    if (!avatar) return;
    character->SetPosition({avatar->Position.x, avatar->Position.y});
    character->ForceUpdatePhysics();
}

// ActionPoint is the kind of use that the prop must offer; a sit route for a prop of another kind
// is skipped. A spawn action attaches the character directly, without TakePlaceOn, so it displaces
// nobody.
template<class ActionPoint> static ReplayProgress OnUse(const Replay& replay, InstanceID propID) {
    auto character = replay.character;
    auto holder = FindProp(propID);
    if (!holder) return Over;
    holder->EnsureModelLoaded();
    Ptr<TraitPropActionPoint> prop = As<ActionPoint>(holder->GetTraitPropActionPoint());
    if (!prop || prop == character->GetOccupyingProp()) return Over; // already on the prop: the route arrived twice

    if (replay.isSpawnAction) {
        character->EnsurePartsLoaded();
        MoveToSentPlace(character);
        CharacterHelper::SetPropAttached(character, prop, /*idleHandler=*/nullptr);
        return Over;
    }
    // Takes the character off its previous prop, because no route has done that.
    if (character->GetOccupyingProp()) character->ChangeState(New<CharacterStateIdle>());
    auto startPoint = TakePlaceOn(character, prop);
    if (!startPoint) return Over;
    WalkOnto(replay, prop, startPoint);
    return UnderWay;
}

static constexpr auto OnSit = OnUse<TraitPropActionPointSit>;
static constexpr auto OnLie = OnUse<TraitPropActionPointLie>;
static constexpr auto OnPlay = OnUse<TraitPropActionPointPlay>;

// ---- off props

static ReplayProgress Enter(const Replay& replay, Ref<CharacterState> state) {
    replay.character->EnsurePartsLoaded();
    // If the character refuses the state, the route has to end here, so the result is Over. A
    // callback that runs after UnderWay was returned has no caller to read this result and must
    // call finish itself.
    return replay.character->ChangeState(state) ? UnderWay : Over;
}

// Gets up only from the resting state. If the character is still sitting or lying down, or has
// already left the prop, the route is skipped, and so is one whose direction gives no end point.
template<class EndState>
static ReplayProgress GetUp(const Replay& replay, E_CHARACTER_STATE resting, PropActionPointDirection direction) {
    auto prop = replay.character->GetOccupyingProp();
    if (!prop || !replay.character->IsInState({resting})) return Over;
    auto endPoint = prop->GetEndPoint(replay.character, direction);
    return endPoint ? Enter(replay, New<EndState>(prop, endPoint, replay.finish)) : Over;
}

static ReplayProgress OnUnsit(const Replay& replay, const Orvo::UnsitRoute& route) {
    return GetUp<CharacterStateSitEnd>(replay, E_CHARACTER_STATE::SIT_IDLE, route.Direction);
}

static ReplayProgress OnUnlie(const Replay& replay, const Orvo::UnlieRoute& route) {
    return GetUp<CharacterStateLieEnd>(replay, E_CHARACTER_STATE::LIE_IDLE, route.Direction);
}

static ReplayProgress OnUnplay(const Replay& replay) {
    auto character = replay.character;
    auto prop = As<TraitPropActionPointPlay>(character->GetOccupyingProp());
    if (!prop) return Over;
    auto endPoint = prop->GetEndPoint(character, PropActionPointDirection::Front);
    // The state tells which component runs the play, and each has its own way out. NPLAY also
    // needs the character's index among the occupants. COPLAY is stopped through its component,
    // which receives finish, so there is no result of a state change to check. In other states,
    // such as the start of a play, the route is skipped.
    switch (character->GetCurrentCharacterState()) {
    case E_CHARACTER_STATE::PLAY_IDLE:
        return Enter(replay, New<CharacterStatePlayEnd>(
                                 prop->Get<TraitPropFXActorPlay>(), endPoint, replay.finish, /*endHandler=*/nullptr));
    case E_CHARACTER_STATE::NPLAY_IDLE:
        return Enter(replay, New<CharacterStateNPlayEnd>(prop->Get<TraitPropFXActorNPlay>(), endPoint,
                                 prop->GetOccupantIndex(character), replay.finish, /*endHandler=*/nullptr));
    case E_CHARACTER_STATE::COPLAY_IDLE:
        character->EnsurePartsLoaded();
        prop->Get<TraitPropFXActorCoPlay>()->Stop(character, replay.finish);
        return UnderWay;
    default: return Over;
    }
}

// ---- screens and games

// Makes another player's character sit in the hair designer's chair, or get up. Their UI state shows whether they sit
// there, because the chair has no ID that a route could name. In the local player's own town, the chair stays free,
// because the designer serves only the town's owner.
static void ShowInSalon(Ptr<CharacterBase> character, bool sits) {
    auto room = BeautyShopInteriorController::CurrentRoom();
    if (!room || DataManager::Instance().IsInMyTown() || !GOHelper::IsActive(character)) return;
    auto chair = room->seat->Get<TraitPropActionPoint>();
    // This runs for each UI state that arrives, so a character already in the chair is left there
    // while `sits` is true. If somebody else has the chair, the character isn't seated.
    if (character->GetOccupyingProp() == chair) {
        if (!sits) character->ReleasePropAndDoAction({}, nullptr, ReleasePropOptions::None);
    } else if (sits && chair->GetOccupantCount() == 0)
        CharacterHelper::SitForMakeover(character, chair);
}

static ReplayProgress OnUpdateUIState(const Replay& replay, const Orvo::UpdateStateRoute& route) {
    auto plate = replay.character->Get<CharacterWidgetHolder>()->Show(CharacterWidgetHolder::FriendLocator);
    As<FriendLocatorWidget>(plate)->IsGuiMode = route.UIState == Name(UIState::GUIView);
    ShowInSalon(replay.character, route.UIState == Name(UIState::BeautyShop));
    return Over;
}

static ReplayProgress OnPondCast(const Replay& replay, const Orvo::PondFishingRoute& route) {
    constexpr int waterAndGround = LayerDef::maskForWater | LayerDef::maskForGroundHeight;
    Vec2 stand = ToEngineVector2(route.CurPos), spot = ToEngineVector2(route.CorkPos);
    auto ground = MathFunctions::FindGroundAt(stand);
    // The distance tests both points at once: a NaN or infinite coordinate in either makes it
    // non-finite, and so do values so large that it overflows.
    if (!ground || !std::isfinite(Length(spot - stand))) return Over; // another player's client can send anything
    Vec3 cork = MathFunctions::GetRayCastPhysicPosByLogicPos(/*isOutdoor=*/true, spot, waterAndGround);
    if (replay.isSpawnAction) return Enter(replay, New<CharacterStatePondFishingHoldSync>(cork, replay.finish));
    auto cast = [replay, cork] {
        // OnPondCast may have returned UnderWay long before this runs, so a refused state has to
        // end the route here. The walk gets this action for both of its handlers.
        if (Enter(replay, New<CharacterStatePondFishingCastSync>(cork, replay.finish)) == Over) replay.finish();
    };
    replay.character->MoveAndTurnToward(*ground, /*stopDistance=*/0, MathFunctions::GetTargetAngle(stand, spot),
        /*turnToBackward=*/false, cast, cast);
    return UnderWay;
}

// A cast is handled first, because it is the one route here that doesn't need a character who is
// already fishing. Pull and release change the state and let the next route start without waiting.
// For example, a PULL that arrives in POND_FISHING_HOLD changes the state, passes the check for
// fishing states, and returns Over because it is neither CANCEL nor CATCH.
static ReplayProgress OnPondFishing(const Replay& replay, const Orvo::PondFishingRoute& route) {
    using enum E_CHARACTER_STATE;
    auto character = replay.character;
    auto is = [&](E_CHARACTER_STATE state) { return route.CharacterState == Name(state); };
    if (is(POND_FISHING_CAST)) return OnPondCast(replay, route);
    if (is(POND_FISHING_RELEASE) && character->IsInState({POND_FISHING_PULL, POND_FISHING_HOLD}))
        character->ChangeState(New<CharacterStatePondFishingRelease>());
    if (is(POND_FISHING_PULL) && character->IsInState({POND_FISHING_HOLD, POND_FISHING_RELEASE}))
        character->ChangeState(New<CharacterStatePondFishingPull>());
    if (!character->IsInState({POND_FISHING_CAST, POND_FISHING_HOLD, POND_FISHING_RELEASE, POND_FISHING_PULL}))
        return Over;
    if (is(POND_FISHING_CANCEL)) return Enter(replay, New<CharacterStatePondFishingCancel>(replay.finish));
    if (!is(POND_FISHING_CATCH) || !Row<Blueprint::Fish>(route.FishRef)) return Over;
    auto cheered = [character] { character->ChangeState(New<CharacterStateIdle>()); };
    return Enter(
        replay, New<CharacterStatePondFishingCatch>(
                    CharacterStatePondFishingCatch::Fish{route.FishRef, route.FishSize, {}}, cheered, replay.finish));
}

static ReplayProgress OnLemurGameHit(const Replay& replay, const Orvo::LemurGameHitRoute& hit) {
    constexpr float reach = 1;
    auto gem = At(LemurGameManager::Instance().Gems, InstanceID{IdentifierType::LemurGem, hit.GemNo});
    if (!gem || !gem->Object) return Over;
    // Copies the values instead of keeping `hit`, which refers to a route in the queue: Flush can
    // drop that route during the walk.
    auto strike = [replay, gem, hitCount = hit.HitCount, breaks = hit.HitSuccess] {
        if (Enter(replay, New<CharacterStatePickaxeLemurGem>(gem, hitCount, breaks, replay.finish)) == Over)
            replay.finish();
    };
    replay.character->MoveTo(gem->GetSceneObject()->WorldPosition(), reach, strike, replay.finish,
        ReleasePropOptions::None, MoveToOptions::FastMove);
    return UnderWay;
}
}

ReplayProgress BeginReplay(const Replay& replay, Ref<Record> route) {
    using namespace RouteReplays;
    using enum IdentifierType;
    // Comes before the outdoor check, so the locator is updated even if the character is indoors
    // while the local player is outdoors, or the reverse. The routes below are skipped in that
    // case, because their targets belong to a scene that isn't shown.
    if (auto r = As<Orvo::UpdateStateRoute>(route)) return OnUpdateUIState(replay, *r);
    if (replay.character->isOutdoor != DataManager::Instance().IsOutdoor()) return Over;

    if (auto r = As<Orvo::PositionMoveRoute>(route)) return OnPositionMove(replay, *r);
    if (auto r = As<Orvo::FurnitureSitRoute>(route)) return OnSit(replay, {Furniture, r->FurnitureId});
    if (auto r = As<Orvo::FieldDecoSitRoute>(route)) return OnSit(replay, {FieldDeco, r->FieldDecoId});
    if (auto r = As<Orvo::FacilitySitRoute>(route)) return OnSit(replay, {Facility, r->FacilityId});
    if (auto r = As<Orvo::UnsitRoute>(route)) return OnUnsit(replay, *r);
    if (auto r = As<Orvo::FurnitureLieRoute>(route)) return OnLie(replay, {Furniture, r->FurnitureId});
    if (auto r = As<Orvo::FieldDecoLieRoute>(route)) return OnLie(replay, {FieldDeco, r->FieldDecoId});
    if (auto r = As<Orvo::FacilityLieRoute>(route)) return OnLie(replay, {Facility, r->FacilityId});
    if (auto r = As<Orvo::UnlieRoute>(route)) return OnUnlie(replay, *r);
    if (auto r = As<Orvo::FurniturePlayRoute>(route)) return OnPlay(replay, {Furniture, r->FurnitureId});
    if (auto r = As<Orvo::FieldDecoPlayRoute>(route)) return OnPlay(replay, {FieldDeco, r->FieldDecoId});
    if (auto r = As<Orvo::FacilityPlayRoute>(route)) return OnPlay(replay, {Facility, r->FacilityId});
    if (As<Orvo::UnplayRoute>(route)) return OnUnplay(replay);
    if (auto r = As<Orvo::PondFishingRoute>(route)) return OnPondFishing(replay, *r);
    if (auto r = As<Orvo::LemurGameHitRoute>(route)) return OnLemurGameHit(replay, *r);
    // A kind of route that isn't listed counts as done, so it doesn't hold up the queue.
    return Over;
}
