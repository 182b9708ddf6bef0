/*
 * Draws the attraction's entry in the quest panel and picks what a tap does from the attraction's
 * state. UpdateView takes the current attraction from QuestManager and remembers the lock and time
 * warning it drew. Update compares those two with the live values and redraws when either differs.
 * A tap on a new attraction accepts it through a phone dialog. An accepted one opens the progress
 * screen until PlayValue reaches GoalValue, and from then on the reward screen, whose callback
 * closes the attraction.
 */
#include "features/facilities/facility_attraction_slot.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/facilities/facility_attraction_widget.h"
#include "features/orders/order_slot.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "features/quests/quest_slots.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "protocol/facility.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/quest_screens.h"

COMPONENT(FacilityAttractionSlot, Component, (), (OnClickFacilityAttraction, UpdateView))

std::string FacilityAttractionSlot::TimeWarningKey() const {
    return OrderSlot::TimeWarningKeyFor(facilityAttractionData->FacilityAttraction->ExpireAt - ServerClock->Now());
}

void FacilityAttractionSlot::UpdateView() {
    facilityAttractionData = QuestManager::Instance().FacilityAttractionData;
    auto& attraction = *facilityAttractionData->FacilityAttraction;
    shownLocked = facilityAttractionData->IsLocked();
    shownTimeAlarm = TimeWarningKey();
    QuestPanel::ShowFace(icon, BlueprintStorage::GetFacilityAttraction()->NpcID, shownLocked);

    // At most one badge shows. Accepted at 2 of 3 plays gives the action badge or, without
    // isAction, the time badge if there is a warning. At 3 of 3 it is the complete badge.
    bool isAccepted = attraction.State == Orvo::FacilityAttractionState::Accepted;
    bool isShort = isAccepted && attraction.PlayValue < attraction.GoalValue;
    newBadge->SetActive(attraction.State == Orvo::FacilityAttractionState::Added);
    completeBadge->SetActive(isAccepted && !isShort);
    actionBadge->SetActive(isShort && facilityAttractionData->isAction);
    actionLabel->text = Format("{0}/{1}", attraction.PlayValue, attraction.GoalValue);
    timeBadge->SetActive(isShort && !facilityAttractionData->isAction && !shownTimeAlarm.empty());
    if (!shownTimeAlarm.empty()) timeLabel->text = StringUtil::GetUIString(shownTimeAlarm);
}

void FacilityAttractionSlot::Update() {
    // The slot's own reference is null until the first UpdateView, and the manager's may be
    // cleared later. UpdateView would dereference the latter.
    if (!facilityAttractionData || !QuestManager::Instance().FacilityAttractionData) return;
    if (shownTimeAlarm != TimeWarningKey() || shownLocked != facilityAttractionData->IsLocked()) UpdateView();
}

// ---- a tap

static std::string RandomOpeningLine() {
    std::vector<std::string> lines;
    for (auto [id, row] : Table<Blueprint::L10N::FacilityAttractionString>()) lines.push_back(row->Open);
    // The table must have at least one row, since at() throws on an empty vector.
    return lines.at(size_t(Random::Range(0, int(lines.size()))));
}

static void AcceptOfferByPhone(int32_t facilityNo) {
    QuestPage::AnswerPhone(BlueprintStorage::GetFacilityAttraction()->NpcID, [facilityNo](auto dialog) {
        dialog->SetEmptyView();
        dialog->SetText(RandomOpeningLine(), /*isFinal=*/true);
        NetworkHelper::SendFacilityAttractionAccept(facilityNo);
    });
}

static void OfferAttractionReward(const Orvo::FacilityAttraction& attraction) {
    auto terms = BlueprintStorage::GetFacilityAttraction();
    QuestRewards rewards;
    rewards.NpcID = terms->NpcID;
    // Based on the goal, not on the plays made: a goal of 3 at 10 fame per play gives 30, the same
    // sum the progress screen shows.
    rewards.Fame = attraction.GoalValue * terms->FameRewardPerPlay;
    // Tested before the state changes, so another tap leaves a reward screen that is already open
    // alone.
    if (Screens::IsRewardShown(rewards)) return;
    UIManager::Instance().ChangeToBasicState(); // closes any screen open beside the quest panel
    Screens::ShowQuestReward([no = attraction.FacilityNo] { NetworkHelper::SendFacilityAttractionClose(no); }, rewards);
}

void FacilityAttractionSlot::OnClickFacilityAttraction() {
    auto& attraction = *facilityAttractionData->FacilityAttraction;
    // Nothing happens while a request is pending or after the time has run out.
    if (facilityAttractionData->IsLocked() || facilityAttractionData->IsExpired()) return;
    if (attraction.State == Orvo::FacilityAttractionState::Added)
        AcceptOfferByPhone(attraction.FacilityNo);
    else if (attraction.State == Orvo::FacilityAttractionState::Closed)
        UIManager::Instance().ChangeToBasicState();
    else if (attraction.PlayValue < attraction.GoalValue)
        UIManager::Instance().ChangeToGUIView<FacilityAttractionWidget>(GUIViewOption::Quest);
    else
        OfferAttractionReward(attraction);
}
