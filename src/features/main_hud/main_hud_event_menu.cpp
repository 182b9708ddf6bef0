/*
 * Turns the pond contest's data, the kind of town on show and the player's level into one state
 * per frame, and shows the look of the button that belongs to it. lastPondFishingState holds the
 * state on show, so the looks, the rank and the grid are redone only when it changes. The
 * countdown is checked every frame instead, and secondsShown keeps its text from being built again
 * within the same second.
 */
#include "features/main_hud/main_hud_event_menu.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/main_hud/shown_town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"

COMPONENT(MainHUDEventMenu, Component)

static PondFishingData& TownsPond() { return *DataManager::Instance().Town->PondFishing; }

static bool HasFishingGradeReward() {
    return DataManager::Instance().MyAvatar->GetUncollectedFishingGradeRewardTicketCount() > 0;
}

void MainHUDEventMenu::OnEnable() {
    Component::OnEnable();
    // Otherwise the rank from the last town would stay if the player is ranked in this town's contest, too.
    if (lastPondFishingState == PondFishingViewState::Ranked) lastPondFishingState = PondFishingViewState::Init;
}

MainHUDEventMenu::PondFishingViewState MainHUDEventMenu::GetCurrentPondFishingState() const {
    using enum PondFishingViewState;
    auto& data = DataManager::Instance();
    ShownTown town = GetShownTownKind();
    if (town == ShownTown::None || !data.IsOutdoor()) return None;
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::PondFishing)) return None;
    auto& pond = TownsPond();
    // Stands before the check for Npc, so a waiting reward shows the button even there. With the
    // two lines swapped, it would be hidden.
    if (pond.JoinState == PondFishingContestJoinState::HasReward) return Rewardable;
    if (town == ShownTown::Npc) return None;
    if (town == ShownTown::Own && pond.CanStart()) return Open;
    if (pond.IsStarted()) return pond.HasMyRecord() ? Ranked : Playing;
    return Waiting;
}

int MainHUDEventMenu::GetStartTab() const {
    using enum PondFishingViewState;
    auto state = GetCurrentPondFishingState();
    bool takesPart = state == Playing && TownsPond().IsJoined(DataManager::Instance().MyAvatar->ID);
    // The whole || chain is the condition of the ?:. With 2 uncollected tickets, Waiting gives
    // AnglerGrade, but Rewardable gives CurrentPond, because a contest that concerns the player
    // right now goes first.
    return takesPart || state == Rewardable || !HasFishingGradeReward() ? PondFishingWidget::CurrentPond
                                                                        : PondFishingWidget::AnglerGrade;
}

void MainHUDEventMenu::UpdatePondFishingView(PondFishingViewState state) {
    // Goes first because it clears secondsShown, so the calls below write the time label of a
    // newly shown look in the same frame.
    if (state != lastPondFishingState) SwitchTo(state);
    if (state == PondFishingViewState::Playing) UpdatePondFishingTime(joinedTime);
    if (state == PondFishingViewState::Ranked) UpdatePondFishingTime(rankedTime);
}

void MainHUDEventMenu::SwitchTo(PondFishingViewState state) {
    using enum PondFishingViewState;
    constexpr std::pair<PondFishingViewState, const char*> looks[] = {
        {Waiting, "Idle"}, {Open, "Open"}, {Playing, "Joined"}, {Ranked, "Ranked"}, {Rewardable, "Reward"}};
    lastPondFishingState = state;
    secondsShown.reset();
    MainHUDWidget::SetDirtyNewIcon();
    // None has no entry here, so it switches all five looks off.
    for (auto [itsState, name] : looks) button->Find(name)->SetActive(itsState == state);
    if (state == Ranked) UpdatePondFishingMyRecord();
    button->SetActive(state != None);
    grid->Reposition();
}

// Reads Contest without a check, so call it only in Playing or Ranked, which both require a
// started contest.
void MainHUDEventMenu::UpdatePondFishingTime(Ptr<TextLabel> label) {
    TimeSpan remaining = TownsPond().Contest.Get()->WillCloseAt - ServerClock->Now();
    auto seconds = int64_t(remaining.Seconds());
    // std::exchange stores the new value and returns the old one: 12 after 12 leaves the text
    // alone, 11 after 12 writes it.
    if (std::exchange(secondsShown, seconds) != seconds) label->text = StringUtil::GetShortTimeSpanString(remaining);
}

void MainHUDEventMenu::UpdatePondFishingMyRecord() {
    auto contest = TownsPond().Contest.Get();
    auto record = contest ? contest->MyRecord : nullptr;
    // A record without weight counts as no catch: the rank reads "-" and the crown gets place 0.
    bool hasCatch = record && record->CalcTotalWeight() > 0;
    int place = hasCatch ? record->Rank.Get() : 0;
    rank->text = StringUtil::GetUIString("PondFishing_Rank", hasCatch ? ToNumberString(place) : "-");
    GUIUtil::SetCrown(crown, place);
}

void MainHUDEventMenu::PlayPondFishingRecordEffect() {
    UpdatePondFishingView(GetCurrentPondFishingState());
    // SwitchTo writes the rank only on entering Ranked. This call covers a rank that changes while
    // the state stays Ranked.
    UpdatePondFishingMyRecord();
}

void MainHUDEventMenu::UpdateNewIcons() {
    // Uses the state on show, so it has to run again after SwitchTo has stored a new one.
    button->Find("New")->SetActive(lastPondFishingState == PondFishingViewState::Rewardable || HasFishingGradeReward());
}
