// These notify the other players in the town of what the local player does. They get no response.
#pragma once
#include "core/game/instance_id.h"
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include "state/session/ui_state.h"

namespace NetworkHelper::P2P {
// `p2pGroupID`: the group of all players in the town, or the host ID of one player.
// `action`: what the local player is doing; can be null.
void SendPositionSpawn(int p2pGroupID, IdentifierType interiorType, int64_t buildingId, Vec2 targetPosition,
    float targetHeight, float targetAngle, Ref<Orvo::PeerInfo> peerInfo, Ref<Orvo::SpawnAction> action);
void SendPositionMove(int64_t syncID, Vec2 targetPosition, float targetAngle, float stopDistance, bool fastMove);
void SendEmotion(int emotionRefID, int64_t acteeID, Vec2 acteePos);

void SendFurnitureSit(int64_t syncID, int64_t furnitureID);
void SendFieldDecoSit(int64_t syncID, int64_t fieldDecoID);
void SendFacilitySit(int64_t syncID, int64_t facilityID);
void SendUnsit(int64_t syncID, Orvo::PropActionPointDirection direction);
void SendFurnitureLie(int64_t syncID, int64_t furnitureID);
void SendFieldDecoLie(int64_t syncID, int64_t fieldDecoID);
void SendFacilityLie(int64_t syncID, int64_t facilityID);
void SendUnlie(int64_t syncID, Orvo::PropActionPointDirection direction);
void SendFurniturePlay(int64_t syncID, int64_t furnitureID);
void SendFieldDecoPlay(int64_t syncID, int64_t fieldDecoID);
void SendFacilityPlay(int64_t syncID, int64_t facilityID);
void SendUnplay(int64_t syncID);
void SendFurnitureDice(int64_t syncID, int64_t furnitureID, int number);
void SendFieldDecoDice(int64_t syncID, int64_t fieldDecoID, int number);
void SendFacilityDice(int64_t syncID, int64_t facilityID, int number);

// NewPondFishingCast only creates the message, SendPondFishingCast also sends it. Players who arrive later are sent the
// message, too.
Ref<Orvo::PondFishingRoute> NewPondFishingCast(
    int64_t syncID, std::string characterState, int fishRef, int fishSize, Vec2 currentPos, Vec2 corkPos);
Ref<Orvo::PondFishingRoute> SendPondFishingCast(
    int64_t syncID, std::string characterState, int fishRef, int fishSize, Vec2 currentPos, Vec2 corkPos);
void SendPondFishing(int64_t syncID, std::string characterState, int fishRef, int fishSize);
void SendUpdateUIState(int64_t syncID, UIState state);
void SendLemurGameHit(int64_t syncID, int gemNo, int hitCount, bool hitSuccess);
}
