/*
 * Chooses a target for the player's emotion, tells the other players and hands the animation to a
 * job. Both RunEmotion overloads end in SendAimedEmotion, but the check that the player may act is
 * made only in RunEmotion, so direct callers of SendAimedEmotion have to make it themselves.
 */
#include "characters/players/player_emotions.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/avatar/emotion_widget.h"
#include "foundation/math/math_functions.h"
#include "jobs/avatar/emotion_jobs.h"
#include "protocol/avatar.h"
#include "requests/social/peer_routes.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"

namespace EngineUtil {
// Returns where the character stands, or will stand after getting off its prop.
static Vec2 PositionAfterProp(Ptr<CharacterBase> character) {
    auto prop = character->GetOccupyingProp();
    Vec3 ahead = character->object->WorldPosition() + character->object->Forward();
    // The prop chooses the end point with the help of a point just ahead of the character. Without
    // a prop or an end point, the current position is used.
    auto end = prop ? prop->GetEndPoint(character, ahead) : nullptr;
    return end ? MathFunctions::GetLogicPosByPhysicPos(character->isOutdoor, end->WorldPosition())
               : character->currentPosition;
}

Routine SendAimedEmotion(Ref<Blueprint::Emotion> emotion) {
    constexpr float Reach = 3;
    Ptr<CharacterBase> player = AvatarManager::Instance().GetPlayerCharacter(), actee;
    bool isInCompany = GameManager->NetSync.Get() == NetSyncMode::Multi;
    auto nearestFriend = isInCompany ? AvatarManager::Instance().FindNearestFriend() : nullptr;
    if (nearestFriend) actee = nearestFriend->Character;
    // NPCs are considered only when the player is alone. In company with no friend nearby, the
    // emotion has no target.
    if (!isInCompany) actee = NPCManager::Instance().FindNearestNPC(player->currentPosition);
    // A distance of exactly 3 is already too far.
    if (actee && Length(actee->currentPosition - player->currentPosition) >= Reach) actee = nullptr;

    Vec2 place = actee ? actee->currentPosition : PositionAfterProp(player);
    // In company, actee comes from nearestFriend, so a non-null actee means that nearestFriend can
    // be read. An ID of 0 is sent when there is no target.
    if (isInCompany) NetworkHelper::P2P::SendEmotion(emotion->ID, actee ? nearestFriend->ID : 0, place);
    return Jobs::SyncEmotion(
        DataManager::Instance().MyAvatarID, emotion, player->currentAngle, actee, place, /*speak=*/true);
}

void RunEmotion(Ref<Blueprint::Emotion> emotion) {
    if (!UIManager::Instance().IsPlayerActionable()) return;
    UIManager::Instance().DeselectObject();
    JobHelper::Run(SendAimedEmotion(std::move(emotion)));
}

void RunEmotion(Ptr<SceneObject> slot) {
    if (auto cell = slot ? slot->Get<EmotionSlot>() : nullptr; cell && cell->Emotion) RunEmotion(cell->Emotion);
}
}
