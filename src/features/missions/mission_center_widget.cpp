/*
 * Runs a popup with three tabs, filled from the player's data and the tables. Choosing a tab, the
 * end of a countdown and the answers to reward requests lead to SetupView, which fills the view of
 * the current tab only and then renews the badges. The requests for missions and steps take the
 * same `requests` lock, so a second one can't start while the first is under way. The two static
 * checks read only the player's data and the tables, so they work without an open widget.
 */
#include "features/missions/mission_center_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/missions/mission_slots.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "net/net_message_context.h"
#include "platform/publisher/facebook_helper.h"
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/friend.h"
#include "protocol/list_search.h"
#include "protocol/table.h"
#include "requests/quests/daily_mission_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/buttons/tab_button.h"
#include "ui/framework/hud_changes.h"

COMPONENT(MissionCenterWidget, PopupBaseType1, (), (OnClickTab, OnClickFBButton, OnTimeout, ChangeContentCategory))

static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }

// `currentTab` is 0 only until the first update, which therefore uses `startTab`. Later updates
// stay on the player's tab, though ChangeTab returns the guide to category 1.
void MissionCenterWidget::OnUpdateView() { ChangeTab(currentTab ? currentTab : startTab); }

// Rewards may have been collected while the popup was open, so the HUD's badges are marked as
// changed when it closes.
void MissionCenterWidget::OnBeginShrink() { HUDChanges->badges = true; }

void MissionCenterWidget::ChangeTab(int tab) {
    currentTab = tab;
    currentCategory = 1;
    // Tab counts from 1 but the tab bar from 0: FBfriend is 2 and selects button 1. OnClickTab
    // adds the 1 back.
    tabs->Select(tab - 1);
    SetupView();
}

void MissionCenterWidget::OnClickTab() { ChangeTab(tabs->Current() + 1); }

void MissionCenterWidget::SetupView() {
    // The views in the template are named after the numbers in Tab, so MoneyGuide shows the view
    // "3". Renumbering the enum means renaming the views too.
    for (auto& view : views->Children()) view->SetActive(view->name == std::to_string(currentTab));
    if (currentTab == DailyMission) {
        UpdateDailySlots();
        UpdateDailyStep();
    } else if (currentTab == FBfriend) {
        UpdateInviteSlots();
    } else if (currentTab == MoneyGuide) {
        UpdateMoneyCategory();
        UpdateMoneySlots();
    }
    // Both badges are renewed whichever tab is open, because they also tell about the tabs that
    // aren't shown.
    tabs->SetBadge(DailyMission - 1, IsNewDailyMission());
    tabs->SetBadge(FBfriend - 1, IsNewInvite());
}

// ---- the day's missions

static Ref<Blueprint::DailyMissionLine> RowOfLine(const Orvo::DailyMissionLine& line) {
    // The result is null if the tables have no such mission, so callers must check it before they
    // read the goal.
    return Row<Blueprint::DailyMissionLine>(line.DailyMissionLineRef);
}

static bool IsCollected(const Orvo::DailyMissionLine& line) {
    return line.LineState == Orvo::DailyMissionLineState::Closed;
}

bool MissionCenterWidget::IsNewDailyMission() {
    auto mission = Me().DailyMission;
    // RewardedStepRef is the last step collected, so only steps with a higher ID count. With 45
    // points and RewardedStepRef 1, a step 2 that needs 40 points makes this true.
    for (auto [id, step] : Table<Blueprint::DailyMissionStep>())
        if (step->Point <= mission->MissionPoint && id > mission->RewardedStepRef) return true;
    return bool(FindFirst(mission->LineList, [](auto& line) {
        auto row = RowOfLine(line);
        return row && !IsCollected(line) && line.LineValue >= row->GoalValue;
    }));
}

bool MissionCenterWidget::IsNewInvite() {
    // With 4 invitations and 1 collected gift, 1 < 4, so there is a badge. It goes when the two
    // counts are equal.
    return Me().FacebookInvitation->RewardCollectCount < Me().FacebookInvitation->InvitationCount;
}

// Returns the missions in this order: with a reward to collect, in progress, collected, locked.
static std::vector<Ref<Blueprint::DailyMissionLine>> SortedLines() {
    struct Listed {
        int group, place;
        Ref<Blueprint::DailyMissionLine> row;
    };
    std::vector<Listed> listed;
    for (auto& line : Me().DailyMission->LineList) {
        auto row = RowOfLine(*line);
        if (!row) continue; // the mission is from an older version of the tables
        bool isReached = line->LineValue >= row->GoalValue, isLocked = Me().Level < row->LevLimit;
        // The order of the tests matters. A collected mission has usually reached its goal too, so
        // it must be tested first; and a reached mission counts as collectable even if the
        // player's level is below its limit.
        int group = IsCollected(*line) ? 2 : isReached ? 0 : isLocked ? 3 : 1;
        // Locked missions are ordered by the level that unlocks them, so the next one to open
        // comes first. The others follow the table's Sort.
        listed.push_back({group, group == 3 ? row->LevLimit : row->Sort, row});
    }
    // The group is compared before the place, so {1, 9} comes before {3, 2}. Missions that are
    // equal in both keep their order from LineList.
    std::ranges::stable_sort(listed, {}, [](auto& line) { return std::pair(line.group, line.place); });
    std::vector<Ref<Blueprint::DailyMissionLine>> rows;
    for (auto& line : listed) rows.push_back(line.row);
    return rows;
}

void MissionCenterWidget::UpdateDailySlots() {
    dailyGrid->Fill(SortedLines(), [SELF](Ptr<SceneObject> cell, Ref<Blueprint::DailyMissionLine> row) {
        // Each fill passes a new callback along with the row, so that a cell reused for another
        // mission collects that mission's reward.
        cell->Get<MissionDailySlot>()->UpdateSlot(row, [SELF, row] { OnClickLineReward(row); });
    });
    // When the countdown ends, OnTimeout comes back here through SetupView. Without this check it
    // would start the timer again with a time that has passed.
    if (Me().DailyMission->ExpireAt > ServerClock->Now())
        renewal->StartTimer(Me().DailyMission->ExpireAt);
    else
        renewal->StopTimer();
}

void MissionCenterWidget::UpdateDailyStep() {
    auto mission = Me().DailyMission;
    points->text = ToNumberString(mission->MissionPoint);
    std::vector<RewardTrack::Step> steps;
    for (auto [id, row] : Table<Blueprint::DailyMissionStep>())
        steps.push_back({row->Point, TItems()
                                         .Add(TItem::Coins(row->Coin))
                                         .Add(TItem::Crystals(row->Crystal))
                                         .Add(TItem::Hearts(row->Heart))
                                         .Add(TItemType::Ticket, row->Ticket)});
    track->Show(mission->MissionPoint, mission->RewardedStepRef, steps,
        [SELF](int step, Vec2 from) { OnClickStepReward(step, from); });
}

void MissionCenterWidget::OnClickLineReward(Ref<Blueprint::DailyMissionLine> line) {
    if (!requests->TryLock()) return;
    NetworkHelper::SendDailyMissionLineRewardCollect(line->ID, {0, 0})
        ->Unlock(requests)
        ->OnSuccess(object, [SELF, line] { PointEffect(line->Point); })
        ->OnFailure(object, [SELF] { SetupView(); });
}

// Shows the gained points flying to the total, which rises when they arrive.
void MissionCenterWidget::PointEffect(int gained) {
    // The list changes at once, so the collected mission shows its stamp, while the total and the
    // track wait for the magnet to arrive. A mission without points has nothing to wait for.
    UpdateDailySlots();
    if (gained == 0) return SetupView();
    auto magnet = Magnet::Spawn<MagnetMission>(Vec2{0, 0});
    magnet->targetObj = points->object;
    magnet->SetAmount(gained);
    magnet->SetFinalizeHandler([SELF] {
        // The popup may have been closed while the points were still flying, so its object is
        // checked before the view is touched.
        if (object) SetupView();
    });
}

void MissionCenterWidget::OnClickStepReward(int step, Vec2 from) {
    if (!requests->TryLock()) return;
    NetworkHelper::SendDailyMissionStepRewardCollect(step, from)->Unlock(requests)->Then(object, [SELF] {
        SetupView();
    });
}

// ---- invitations

void MissionCenterWidget::UpdateInviteSlots() {
    std::vector<Ref<Blueprint::FacebookInvitationReward>> rows;
    for (auto [id, row] : Table<Blueprint::FacebookInvitationReward>()) rows.push_back(row);
    // The slots compare this index with the numbers of invitations and collected gifts, so the
    // table's order has to be the order in which gifts are earned. The lambda is mutable because
    // it counts the cells itself.
    inviteGrid->Fill(rows, [index = 0](Ptr<SceneObject> cell, auto& row) mutable {
        cell->Get<MissionFBSlot>()->UpdateSlot(row, index++);
    });
    if (Me().FacebookInvitation->CanInvitationRewardAt > ServerClock->Now())
        nextInvitation->StartTimer(Me().FacebookInvitation->CanInvitationRewardAt);
    else
        nextInvitation->StopTimer();
    inviteButton->SetActive(FacebookHelper::IsLoggedIn());
    connectButton->SetActive(!FacebookHelper::IsLoggedIn());
}

void MissionCenterWidget::OnClickFBButton() {
    FacebookHelper::IsLoggedIn() ? FacebookHelper::FriendInvite() : FacebookHelper::FBLogin();
}

// ---- the guide

void MissionCenterWidget::ChangeContentCategory(int category) {
    currentCategory = category;
    UpdateMoneyCategory();
    UpdateMoneySlots();
}

void MissionCenterWidget::UpdateMoneyCategory() {
    for (auto& button : categories->Children()) {
        // The buttons are named after the category IDs, and std::stoi throws if a name doesn't
        // begin with a number. A button whose category isn't in the table is hidden.
        auto row = Row<Blueprint::ContentShortCutCategory>(std::stoi(button->name));
        button->SetActive(bool(row));
        if (!row) continue;
        bool isLocked = Me().Level < row->LevLimit;
        button->Get<TabButton>()->SetCurrent(row->ID == currentCategory);
        for (auto* look : {"On/Icon", "Off/Icon"})
            button->Find(look)->Get<TextureView>()->texture = ResourceHelper::GetItemIconTextureByName(row->Name);
        button->Find("Lock")->SetActive(isLocked);
    }
    // Hidden buttons would leave gaps, so the grid is laid out again after the loop.
    categories->Get<GridLayout>()->Reposition();
}

void MissionCenterWidget::UpdateMoneySlots() {
    std::vector<Ref<Blueprint::ContentShortCut>> rows;
    for (auto [id, row] : Table<Blueprint::ContentShortCut>())
        if (row->GroupID == currentCategory) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](auto& row) {
        bool isLocked = Me().Level < row->LevLimit;
        // False sorts before true, so open entries come first, by Sort, and then the locked ones,
        // by level. An open entry with Sort 30 is {false, 30} and precedes {true, 10}, which opens
        // at level 10.
        return std::pair(isLocked, isLocked ? row->LevLimit : row->Sort);
    });
    moneyGrid->Fill(rows, [](Ptr<SceneObject> cell, Ref<Blueprint::ContentShortCut> row) {
        cell->Get<MissionMoneySlot>()->UpdateSlot(row);
    });
}
