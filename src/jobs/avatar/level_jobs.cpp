/*
 * Presents new levels and opens what they permit. LevelUp shows the reward screen, waits until the
 * UI is free, sends the event, updates the town and lets the character cheer if nothing prevents
 * it. ApplyOwnerLevelUp does a smaller update for a guest, with the owner's level. Both use
 * UpdateRailroadCrossing, so the crossing, the land and the camera change together.
 */
#include "jobs/avatar/level_jobs.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_gestures.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/level_up/level_up_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/quests/quest_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/games/lemur_game_jobs.h"
#include "jobs/games/pond_fishing_jobs.h"
#include "jobs/quests/daily_mission_jobs.h"
#include "jobs/social/left_things_jobs.h"
#include "platform/in_game_tools.h"
#include "protocol/facility.h"
#include "requests/orders/board_order_requests.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/games/lemur_game_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/player_camera.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"

namespace Jobs {
void UpdateRailroadCrossing() {
    // Ground, decoration and camera are checked separately, so a missing one doesn't stop the
    // others from updating.
    if (auto ground = GameManager->Scene->GetGround()) ground->UpdateRailroad();
    if (auto deco = GameManager->Scene->GetGroundDeco()) {
        deco->UpdateUptown();
        deco->UpdateLeftTown();
    }
    if (auto camera = GameManager->Scene->GetPlayerCamera()) camera->ApplyPresetAgain();
}

static void ShowPlacesUnlockedAt(int level) {
    using enum Blueprint::PermitActionType;
    auto opens = [=](Blueprint::PermitActionType action) {
        // Tests for equality, so something opens only at its exact level: a permit level of 7
        // matches 7, but not 8. A level that is passed over therefore needs its own call.
        return level == BlueprintStorage::GetActionPermitLevel(action);
    };
    auto& data = DataManager::Instance();
    auto ground = GameManager->Scene->GetGround();
    if (opens(EventUI) && ground) ground->UpdateEventStore();
    // Not tied to a permit: each new level refreshes this data while the player is in their own
    // town.
    if (data.IsInMyTown()) AvatarEventData::UpdateData();
    if (opens(Bridge) && ground) ground->UpdateBridge();
    // If a cutscene is going to open the railroad, the crossing is left unchanged here.
    if (opens(RailroadCrossing) && !CutsceneManager::Instance().WillOpenRailroad()) UpdateRailroadCrossing();
    if (opens(PondFishing)) JobHelper::Push(Jobs::ApplyPondFishingActionCue());
    if (opens(DwellerInvitation)) MainHUDWidget::SetDirtyView();
    if (opens(AdLetter) && data.IsInMyTown() && GameManager->Tools && GameManager->Tools->ads->IsReadyLetterAd())
        Jobs::PlaceAdvertLetter();
    if (opens(BoardOrder) && data.IsInMyTown()) NetworkHelper::SendBoardOrderOpen();
    if (opens(LuckyShop)) QuestManager::Instance().isUpdated = true;
    if (opens(MissionCenter)) JobHelper::Push(Jobs::DailyMissionAddJob());
    if (auto attraction = BlueprintStorage::GetFacilityAttraction(); attraction && level == attraction->Level)
        QuestManager::Instance().AddFacilityAttraction();
    if (opens(LemurGame)) {
        // Subscriptions from the earlier state are cancelled before the game is prepared again.
        // Installing is pushed after preparing, because it builds on that job.
        data.Town->LemurGame->CancelSubscriptions();
        JobHelper::Push(Jobs::PrepareLemurGame());
        JobHelper::Push([] { Jobs::InstallLemurGame(); });
    }
}

static bool CanCelebrateLevelUp(Ptr<CharacterBase> player, int level) {
    if (!player || !player->object->Active() || player->GetOccupyingProp()) return false;
    auto doing = player->GetCurrentCharacterState();
    bool isOnTrain = doing == E_CHARACTER_STATE::TRAIN_RUN || doing == E_CHARACTER_STATE::TRAIN_GET_OFF;
    // When several levels are shown in a row, only the newest gets a cheer: with the avatar
    // already at 6, the job for 5 skips it.
    bool isLatestLevel = DataManager::Instance().MyAvatar->Level == level;
    return !isOnTrain && isLatestLevel && !UIManager::Instance().HasTutorial();
}

Routine LevelUp(int level, int coin, int crystal, int heart, Acquired acquiredItems, Acquired acquiredArtifacts,
    Acquired acquiredTickets) {
    constexpr float CheerTime = 2;
    // The lambda copies the rewards, so the screen can be filled without relying on this routine's
    // parameters.
    UIManager::Instance().ChangeToGUIView<LevelUpWidget>(GUIViewOption::Default, [=](auto screen) {
        screen->viewType = LevelUpWidget::VIEW_TYPE::LEVEL_UP;
        screen->level = level;
        screen->rewardCoin = coin;
        screen->rewardCrystal = crystal;
        screen->rewardHeart = heart;
        // Merges the three lists into one, in this order: items, artifacts, tickets.
        for (auto* items : {&acquiredItems, &acquiredArtifacts, &acquiredTickets})
            screen->rewardItems.insert(screen->rewardItems.end(), items->begin(), items->end());
        screen->isUpgrade = true;
    });
    while (!UIManager::Instance().IsFreeUIState()) YIELD();

    // The event carries 16 bits, so the level must not exceed 32767.
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(level)});
    ShowPlacesUnlockedAt(level);
    // Checked after the screen has closed, since the character's state may have changed while it
    // was open.
    if (auto player = StateSteps::PlayersCharacter(); CanCelebrateLevelUp(player, level)) {
        player->ChangeState(New<CharacterStateLevelUp>(/*levelUpFxID=*/0));
        // Keeps this job running for two seconds while the character cheers.
        YIELD(WaitForSeconds(CheerTime));
    }
}

void ApplyOwnerLevelUp(int levelBefore) {
    JobHelper::PushUI(/*viaJob=*/false, [levelBefore, town = DataManager::Instance().Town] {
        // The job may run later, when the guest has already moved to another town. The update
        // would then be applied to the wrong place.
        if (DataManager::Instance().Town != town) return;
        const int crossingLevel = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::RailroadCrossing);
        if (auto ground = GameManager->Scene->GetGround()) ground->UpdateBridge();
        // Compares with the level before, not for equality, so jumps are covered: with a crossing
        // level of 10, going from 8 to 11 updates it, but from 10 to 11 doesn't.
        if (levelBefore < crossingLevel && Ground::IsRailroadOpen()) UpdateRailroadCrossing();
        // Reads the owner's level when the job runs, so it sends the current value.
        WorldEventManager::Instance().SendOwnerLevelUp(DataManager::Instance().Resident->Level);
    });
}
}
