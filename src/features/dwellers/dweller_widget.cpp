/*
 * Runs the three tabs of the town's dwellers. Refresh sets the badges, shows the panel of the
 * current tab and hands over to the Reset method that fills it. News on the mission and action
 * tabs is found by comparing saved times, and showing such a tab saves a new one. OnSetupView
 * records who is at work, and OnClickClose compares that record with the town to find a dweller
 * who has started since.
 */
#include "features/dwellers/dweller_widget.h"
#include "characters/npcs/npc_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "protocol/dweller.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include "ui/framework/hud_changes.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include <algorithm>

COMPONENT(DwellerWidget, DwellerScreen, (),
    (OnClickTab, OnHideTooltip, OnClickDwellerPosition, OnClickActionStop, OnDragStartActionSlot,
        OnDragReleaseActionSlot, ShowPossibleActionSlot, HidePossibleActionSlot, RunDwellerActionSlot))

using LocalKey = PlayerLocalData::Key;

static TownData& Town() { return *DataManager::Instance().Town; }

void DwellerWidget::OnSetupView() {
    DwellerScreen::OnSetupView();
    for (auto& dweller : Town().Dwellers)
        if (dweller->IsAtWork()) actionDwellerWhenStart.insert(dweller->GroupID);
}

void DwellerWidget::OnBeginShrink() {
    DwellerScreen::OnBeginShrink();
    HUDChanges->badges = true;
}

// ---- the tabs

// Returns true if the player hasn't looked at the tab since a dweller last moved in or reached a new grade.
static bool HasNewsSince(LocalKey seen) {
    auto& local = *DataManager::Instance().Local;
    // Equal times still count as news: seen at 100 with news at 100 gives true, seen at 101 gives
    // false.
    return local.GetTime(seen) <= local.GetTime(LocalKey::Timestamp_NewDweller);
}

static void MarkAsSeen(LocalKey tab) {
    // Without this check, each refresh of the tab would save a new time and notify the listeners
    // although nothing is new.
    if (!HasNewsSince(tab)) return;
    DataManager::Instance().Local->Set(tab, ServerClock->Now());
    Town().DwellerUpdatedAt.SetAndNotify(LocalClock::Now()); // updates the signpost, which shows the same news
}

void DwellerWidget::Refresh() {
    auto each = DwellerGrades::OnePerDweller();
    tabs->SetBadge(
        DwellerTab, int(std::ranges::count_if(each, DwellerGrades::CanAffordNext, &Blueprint::Dweller::GroupID)));
    // Worked out before MarkAsSeen runs below, so the badge of a tab that has just been opened
    // stays until the next Refresh.
    tabs->SetBadge(MissionTab, HasNewsSince(LocalKey::Timestamp_DwellerMission));
    tabs->SetBadge(ActionTab, HasNewsSince(LocalKey::Timestamp_DwellerAction));
    const int tab = tabs->Current();
    dwellers->SetActive(tab == DwellerTab);
    missions->SetActive(tab == MissionTab);
    actions->SetActive(tab == ActionTab);
    // Also forgets the selected dweller, so the tooltip doesn't outlive the tab or the data that
    // it was opened on.
    OnHideTooltip();
    switch (tab) {
    case DwellerTab: return ResetDwellerView();
    case MissionTab: MarkAsSeen(LocalKey::Timestamp_DwellerMission); return ResetMissionView();
    case ActionTab: MarkAsSeen(LocalKey::Timestamp_DwellerAction); return ResetActionView();
    }
}

void DwellerWidget::ResetDwellerView() {
    dwellerGrid->Fill(DwellerGrades::OnePerDweller(), [](Ptr<SceneObject> cell, auto& grade) {
        cell->name = std::to_string(grade->ID);
        cell->Get<DwellerListSlot>()->Show(grade);
    });
}

void DwellerWidget::ResetMissionView() {
    // One flat list for all dwellers: the grades of one dweller stay together, in the order of the
    // town's list.
    std::vector<DwellerGrades::Grade> reached;
    for (auto& dweller : Town().Dwellers)
        std::ranges::copy(DwellerGrades::ReachedBy(dweller->GroupID), back_inserter(reached));
    missionGrid->Fill(
        reached, [](Ptr<SceneObject> cell, auto& grade) { cell->Get<DwellerMissionIconSlot>()->Show(grade); });
}

// ---- closing

static void FollowNpc(int32_t npcRefID) {
    if (auto npc = NPCManager::Instance().GetNPC(npcRefID))
        GameManager->Scene->CameraController->SetLookAtTarget(npc->object);
}

void DwellerWidget::OnClickClose() {
    if (!IsExpanded()) return;
    DwellerScreen::OnClickClose();
    // Only the first match is followed, and the search ends there even if no NPC is found. With 3
    // and 5 in the set and 3, 5 and 8 now at work, the camera goes to 8. A dweller who was stopped
    // and started again is still in the set and isn't followed.
    for (auto& dweller : Town().Dwellers)
        if (dweller->IsAtWork() && !actionDwellerWhenStart.contains(dweller->GroupID))
            return FollowNpc(dweller->DwellerRef->ID);
}
