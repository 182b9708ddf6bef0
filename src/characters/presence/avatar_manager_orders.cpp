// How scripts turn and move the player.
#include "characters/agents/target_base.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "core/game/game_manager.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/ground_casts.h"

// An empty result means another kind of target, so that callers can go on to the next kind or
// report an error.
static std::optional<Vec2> PlaceOfNpcTarget(Ref<Reactive::TargetBase> target) {
    auto named = As<Reactive::TargetNpc>(target);
    if (!named) return {};
    return NPCManager::Instance().GetNPC(named->id)->currentPosition;
}

// A cell's numbers are used as coordinates without scaling: cell 3, 5 becomes the place (3, 5).
static std::optional<Vec2> PlaceOfPointTarget(Ref<Reactive::TargetBase> target) {
    if (auto position = As<Reactive::TargetPos>(target)) return ToEngineVector2(position);
    if (auto cell = As<Reactive::TargetGrid>(target)) return Vec2{float(cell->x), float(cell->y)};
    return {};
}

void AvatarManager::SetPlayerLookAt(bool step, Ref<Reactive::TargetBase> target) {
    auto player = GetPlayerCharacter();
    // Has to come before the target is read, because its values may be expressions over the
    // blackboard.
    target->ExprToValue(DataManager::Instance().Blackboard);
    float angle = 0;
    if (auto direction = As<Reactive::TargetDirection>(target))
        angle = direction->Angle();
    else if (auto position = As<Reactive::TargetPos>(target))
        angle = MathFunctions::GetTargetAngle(player, ToEngineVector2(position));
    else if (auto place = PlaceOfNpcTarget(target))
        angle = MathFunctions::GetTargetAngle(player, *place);
    else
        return DCon::LogError(Reactive::UnusableTarget);

    // A step goes through a state of its own and replaces the current one. Without it just the
    // wanted angle changes and the state goes on.
    if (step)
        player->ChangeState(New<CharacterStateTurn>(angle));
    else
        player->targetAngle = angle;
}

void AvatarManager::SetPlayerWarpTo(Ref<Reactive::TargetBase> target) {
    target->ExprToValue(DataManager::Instance().Blackboard);
    auto place = PlaceOfPointTarget(target);
    // Returns before the player is touched, so an unsuitable target changes nothing.
    if (!place) return DCon::LogError(Reactive::UnusableTarget);
    auto player = GetPlayerCharacter();
    // FindGroundAt answers in physical coordinates, while WarpTo takes logical ones, which differ
    // between indoors and outdoors. If there is no ground, the zero vector is converted.
    player->WarpTo(
        MathFunctions::GetLogicPosByPhysicPos(player->isOutdoor, MathFunctions::FindGroundAt(*place).value_or(Vec3())));
    GameManager->Scene->CameraController->SetLookAtTarget(player->object);
}

void AvatarManager::SetPlayerMoveTo(bool run, Ref<Reactive::TargetBase> target, Action<> actionOnTargetReached) {
    const Vec2 besideNpc{-2, 0};
    target->ExprToValue(DataManager::Instance().Blackboard);
    auto place = PlaceOfPointTarget(target);
    // The player stops beside an NPC, not inside: for an NPC at (10, 4) the goal is (8, 4).
    // PlaceOfPointTarget is empty for this kind, so nothing is overwritten.
    if (auto npcPlace = PlaceOfNpcTarget(target)) place = *npcPlace + besideNpc;
    if (!place) return DCon::LogError(Reactive::UnusableTarget);

    auto player = GetPlayerCharacter();
    player->StopPathMove(/*lookAtCamera=*/false); // cancels the last scripted walk, whose handler restores the speed
    // Reads the speed after StopPathMove, so it remembers the restored speed and not that of the
    // interrupted walk.
    auto runAsBefore = [player, speed = player->runSpeed] { player->runSpeed = speed; };
    // Restores the speed before the callback, which may order the next walk and would otherwise
    // remember the wrong speed. A cancelled walk restores it too, but doesn't call
    // actionOnTargetReached.
    auto arrive = [runAsBefore, actionOnTargetReached] {
        runAsBefore();
        Call(actionOnTargetReached);
    };
    player->canRun = run;
    player->ResetMove();
    player->ChangeState(New<CharacterStateIdle>());
    player->MoveTo(MathFunctions::FindGroundAt(*place).value_or(Vec3()), /*stopDistance=*/0, arrive,
        /*actionOnCanceled=*/runAsBefore);
}
