/*
 * Builds the messages that show the local player's actions in the other players' games, and sends
 * them through NetworkManager. Each public function fills a route: NewRoute puts the local
 * avatar's ID in it, and its second overload adds a sync ID as well. SendToAll then hands the
 * route to SendTo with the connection's current group. Two functions differ: SendPositionSpawn
 * chooses its own group, and NewPondFishingCast returns its route unsent. Nothing here changes the
 * local character.
 */
#include "requests/social/peer_routes.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "foundation/math/protocol_extensions.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/session/connection_info.h"
#include "state/town/town_data.h"

namespace NetworkHelper::P2P {
// Sends everything reliably. If a move got lost, the others would see the player in the wrong place until the next one.
static void SendTo(int group, Ref<Record> route) {
    NetworkManager::Instance().SendRouteTo(TSocketType::TS, group, std::move(route), P2POption::ReliableSend);
}

// Reads the group ID at each send, so a route goes to the group that is current then. Needs
// GameManager->Connection to be set.
static void SendToAll(Ref<Record> route) { SendTo(GameManager->Connection->P2pGroupID, std::move(route)); }

// All routes are created here, so none goes out without the ActorId of its sender.
template<class Route> static Ref<Route> NewRoute() {
    auto route = New<Route>();
    route->ActorId = DataManager::Instance().MyAvatarID;
    return route;
}

// For route types that have a SyncId. The spawn and emotion routes use the overload above.
template<class Route> static Ref<Route> NewRoute(int64_t syncID) {
    auto route = NewRoute<Route>();
    route->SyncId = syncID;
    return route;
}

// Sends the ID of the object that the player uses.
template<class Route> static void SendUse(int64_t syncID, int64_t Route::* thing, int64_t id) {
    // `thing` is a pointer to a member, and Route is deduced from it:
    // &Orvo::FurnitureSitRoute::FurnitureId selects both the message type and the field that gets
    // `id`. The field must be declared in the route type itself, since a pointer to an inherited
    // field would make Route the base type.
    auto route = NewRoute<Route>(syncID);
    (*route).*thing = id;
    SendToAll(route);
}

// SendUse with a number added. The caller has already chosen `number`; nothing is rolled here.
template<class Route> static void SendDice(int64_t syncID, int64_t Route::* thing, int64_t id, int number) {
    auto route = NewRoute<Route>(syncID);
    (*route).*thing = id;
    route->Number = number;
    SendToAll(route);
}

void SendPositionSpawn(int p2pGroupID, IdentifierType interiorType, int64_t buildingId, Vec2 targetPosition,
    float targetHeight, float targetAngle, Ref<Orvo::PeerInfo> peerInfo, Ref<Orvo::SpawnAction> action) {
    auto route = NewRoute<Orvo::PositionSpawnRoute>();
    // True only if the route goes to the whole group. If P2pGroupID is 7, a call with 7 gives
    // true, and a call with 12, the host ID of one player, gives false.
    route->Broadcast = p2pGroupID == GameManager->Connection->P2pGroupID;
    route->TownRef = DataManager::Instance().Town->TownRefID;
    route->InteriorType = int32_t(interiorType);
    route->HouseId = buildingId;
    route->CurPos = ToProtocolVector2(targetPosition);
    route->CurHeight = targetHeight;
    route->CurAngle = targetAngle;
    route->PeerInfo = peerInfo;
    route->Action = action;
    // SendToAll would ignore `p2pGroupID`, and tell the whole group what may be meant for one
    // player.
    SendTo(p2pGroupID, route);
}

void SendPositionMove(int64_t syncID, Vec2 targetPosition, float targetAngle, float stopDistance, bool fastMove) {
    // The route contains the destination and how to stop there, but not where the player is now.
    auto route = NewRoute<Orvo::PositionMoveRoute>(syncID);
    route->TarPos = ToProtocolVector2(targetPosition);
    route->TarAngle = targetAngle;
    route->StopDistance = stopDistance;
    route->FastMove = fastMove;
    SendToAll(route);
}

void SendEmotion(int emotionRefID, int64_t acteeID, Vec2 acteePos) {
    auto route = NewRoute<Orvo::EmotionRoute>();
    // The message has only 16 bits for this ID. Values above 32767 don't survive the cast: 40000
    // would become -25536.
    route->EmotionRef = int16_t(emotionRefID);
    // Taken from the local character at the time of sending, so turn the character before the call
    // if the others are to see the new angle.
    route->Angle = AvatarManager::Instance().GetPlayerCharacter()->currentAngle;
    route->ActeeID = acteeID;
    route->ActeePos = ToProtocolVector2(acteePos);
    SendToAll(route);
}

void SendFurnitureSit(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FurnitureSitRoute::FurnitureId, id); }

void SendFieldDecoSit(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FieldDecoSitRoute::FieldDecoId, id); }

void SendFacilitySit(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FacilitySitRoute::FacilityId, id); }

// Names no object, so this one function ends sitting on furniture, field decos and facilities
// alike.
void SendUnsit(int64_t syncID, Orvo::PropActionPointDirection direction) {
    auto route = NewRoute<Orvo::UnsitRoute>(syncID);
    route->Direction = direction;
    SendToAll(route);
}

void SendFurnitureLie(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FurnitureLieRoute::FurnitureId, id); }

void SendFieldDecoLie(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FieldDecoLieRoute::FieldDecoId, id); }

void SendFacilityLie(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FacilityLieRoute::FacilityId, id); }

void SendUnlie(int64_t syncID, Orvo::PropActionPointDirection direction) {
    auto route = NewRoute<Orvo::UnlieRoute>(syncID);
    route->Direction = direction;
    SendToAll(route);
}

void SendFurniturePlay(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FurniturePlayRoute::FurnitureId, id); }

void SendFieldDecoPlay(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FieldDecoPlayRoute::FieldDecoId, id); }

void SendFacilityPlay(int64_t syncID, int64_t id) { SendUse(syncID, &Orvo::FacilityPlayRoute::FacilityId, id); }

// Needs neither an object nor a direction, unlike SendUnsit and SendUnlie.
void SendUnplay(int64_t syncID) { SendToAll(NewRoute<Orvo::UnplayRoute>(syncID)); }

void SendFurnitureDice(int64_t syncID, int64_t id, int number) {
    SendDice(syncID, &Orvo::FurnitureDiceRoute::FurnitureId, id, number);
}

void SendFieldDecoDice(int64_t syncID, int64_t id, int number) {
    SendDice(syncID, &Orvo::FieldDecoDiceRoute::FieldDecoId, id, number);
}

void SendFacilityDice(int64_t syncID, int64_t id, int number) {
    SendDice(syncID, &Orvo::FacilityDiceRoute::FacilityId, id, number);
}

// The part that a cast shares with the other fishing messages. CurPos and CorkPos stay unset here;
// only NewPondFishingCast fills them.
static Ref<Orvo::PondFishingRoute> NewFishing(int64_t syncID, std::string characterState, int fishRef, int fishSize) {
    auto route = NewRoute<Orvo::PondFishingRoute>(syncID);
    route->CharacterState = std::move(characterState);
    route->FishRef = fishRef;
    route->FishSize = fishSize;
    return route;
}

Ref<Orvo::PondFishingRoute> NewPondFishingCast(
    int64_t syncID, std::string characterState, int fishRef, int fishSize, Vec2 currentPos, Vec2 corkPos) {
    auto route = NewFishing(syncID, std::move(characterState), fishRef, fishSize);
    route->CurPos = ToProtocolVector2(currentPos);
    route->CorkPos = ToProtocolVector2(corkPos);
    return route;
}

Ref<Orvo::PondFishingRoute> SendPondFishingCast(
    int64_t syncID, std::string characterState, int fishRef, int fishSize, Vec2 currentPos, Vec2 corkPos) {
    auto route = NewPondFishingCast(syncID, std::move(characterState), fishRef, fishSize, currentPos, corkPos);
    // SendToAll gets its own copy of the Ref, so the moves further down don't empty `route`, and
    // the caller receives the same message that was sent.
    SendToAll(route);
    return route;
}

void SendPondFishing(int64_t syncID, std::string characterState, int fishRef, int fishSize) {
    SendToAll(NewFishing(syncID, std::move(characterState), fishRef, fishSize));
}

void SendUpdateUIState(int64_t syncID, UIState state) {
    auto route = NewRoute<Orvo::UpdateStateRoute>(syncID);
    // The state goes out as its name. Reordering the enum leaves the message as it is, but
    // renaming a value changes what the others receive.
    route->UIState = Name(state);
    SendToAll(route);
}

void SendLemurGameHit(int64_t syncID, int gemNo, int hitCount, bool hitSuccess) {
    auto route = NewRoute<Orvo::LemurGameHitRoute>(syncID);
    route->GemNo = gemNo;
    route->HitCount = hitCount;
    // Lets the same message report a miss.
    route->HitSuccess = hitSuccess;
    SendToAll(route);
}
}
