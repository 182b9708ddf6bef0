/*
 * Lists the running contests of other towns and lets the player travel to them. Show requests a
 * new paper if the known one has expired, and fills the list from the known one in the meantime.
 * Each row is a PondFishingSlot, which keeps its contest item and uses it to decide whether a
 * visit is possible.
 */
#include "features/fishing/pond_contest/other_ponds_view.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "protocol/fish.h"
#include "requests/games/pond_fishing_requests.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "state/town/visiting.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(OtherPondsView, Component)
COMPONENT(PondFishingSlot, Component, (), (OnClickInfo, OnVisit, OnClosed))

void OtherPondsView::Start() {
    Component::Start();
    // The wait panel and the empty hint both follow the request's lock, so the list isn't called
    // empty while an answer is pending.
    waitPanel->Bind(paperRequest->Lock.AsStream());
    list->HideEmptyHintDuring(paperRequest);
}

void OtherPondsView::Show() {
    bool isExpired = DataManager::Instance().GameSession->FishingPaper->ExpireAt < ServerClock->Now();
    // The lock is only tried once the paper has expired. While a request holds it, opening the tab
    // again sends no second one.
    if (isExpired && paperRequest->TryLock()) NetworkHelper::SendPondFishingContestPaper()->Unlock(paperRequest);
    ShowContests();
}

void OtherPondsView::ShowContests() {
    DateTime now = ServerClock->Now();
    auto paper = DataManager::Instance().GameSession->FishingPaper;
    std::vector<Ref<Orvo::PondFishingPaperItem>> running;
    // Without items the list is still filled, with no rows, which clears the old ones.
    if (paper->Items)
        std::ranges::copy_if(
            paper->Items, std::back_inserter(running), [=](auto& item) { return item->WillCloseAt >= now; });
    list->Fill(running, [](Ptr<SceneObject> row, auto& item) { row->Get<PondFishingSlot>()->UpdateSlot(item); });
}

// ---- a contest

void PondFishingSlot::UpdateSlot(Ref<Orvo::PondFishingPaperItem> item) {
    // Has to come first, as CanVisit reads the town from this item.
    pondFishingPaperItem = item;
    name->text = item->Nickname;
    picture->SetHead(item->TownId, item->Head);
    visit->enableButton = CanVisit();
    time->StartTimer(item->WillCloseAt);
}

static bool IsFishingAtPond() { return UIManager::Instance().GetCurrentState() == UIState::PondFishing; }

// The player can't leave while fishing, and there is no point in travelling to the town that they
// are already in.
bool PondFishingSlot::CanVisit() const {
    return !IsFishingAtPond() && pondFishingPaperItem->TownId != DataManager::Instance().Town->ID;
}

void PondFishingSlot::OnClosed() { visit->enableButton = CanVisit(); }

void PondFishingSlot::OnClickInfo() {
    if (!IsFishingAtPond()) Screens::ShowAvatarInfo(pondFishingPaperItem->TownId);
}

void PondFishingSlot::OnVisit() {
    // Returns without an alert. After this check, CanVisit can only fail because the contest is in
    // the current town, which is what the alert below is about.
    if (IsFishingAtPond()) return;
    auto& widgets = WidgetManager::Instance();
    if (!CanVisit())
        return widgets.AlertWithString(AlertMessageType::Info,
            StringUtil::GetUIString("Alert_Cannot_LeaveTown", DataManager::Instance().Resident->Nickname));
    // A null result means that nothing prevents the journey.
    if (auto* alert = Visiting::WhyNotTravel(pondFishingPaperItem->LevelPoint))
        return widgets.Alert(AlertMessageType::Info, alert);
    SceneHelper::LeaveTown(pondFishingPaperItem->TownId, /*tryVisitHouse=*/false);
}
