/*
 * Shows the player's best catches and keeps them in step with the icons that fly in.
 * BestCatchesPlace asks CurrentRank for the slot of a new catch, and GetBestListTarget remembers
 * that slot. When the icon lands, OnUpdateView lists the catches again and flashes the slot. Rank
 * and total weight also follow the contest's updates, and the time left is checked in
 * OnUpdateState.
 */
#include "features/fishing/pond_contest/pond_fishing_best_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/fish_facts.h"
#include <functional>

COMPONENT(PondFishingBestWidget, PopupBaseType1, (sizeSlot, pondFishingTime))
COMPONENT(BestCatchesPlace, Component)

static Ref<PondFishingContestData> ContestOnScreen() { return DataManager::Instance().Town->PondFishing->Contest; }

static Ref<PondFishingPlayerData> MyPondRecord() {
    auto contest = ContestOnScreen();
    return contest ? contest->MyRecord : nullptr;
}

void PondFishingBestWidget::OnSetupView() {
    PopupBaseType1::OnSetupView();
    // Other players' catches can change the rank too. Only the rank and the total are refreshed
    // here, so that a catch still in flight doesn't appear in a slot early.
    if (auto contest = ContestOnScreen()) contest->UpdatedAt.Subscribe(this, [this](DateTime) { ShowRank(); });
}

void PondFishingBestWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    ShowTimeLeft();
    auto record = MyPondRecord();
    if (!record) return;
    // Best first, the order in which the slots are filled and which CurrentRank relies on.
    std::ranges::sort(record->FishSizeList, std::greater());
    oldFishSizeList = record->FishSizeList;
    for (int index = 0; auto& slot : sizeSlot) {
        auto flash = slot->Find("FX"); // plays whenever it is activated
        // Switched off first, because a flash that is still active from last time wouldn't play
        // again.
        flash->SetActive(false);
        flash->SetActive(index == targetIndex);
        int size = index < int(oldFishSizeList.size()) ? oldFishSizeList[index] : 0;
        slot->Find("Label-Value")->Get<TextLabel>()->text = FishFacts::WeightOrDash(size);
        ++index;
    }
    // Forgets the slot, so that the next refresh without a new catch flashes nothing.
    targetIndex = -1;
    ShowRank();
}

void PondFishingBestWidget::ShowRank() {
    auto record = MyPondRecord();
    if (!record) return;
    // Without any weight the rank counts as 0, which empties the rank label.
    int total = record->CalcTotalWeight(), rank = total > 0 ? record->Rank.Get() : 0;
    weightLabel->text = FishFacts::WeightOrDash(total);
    rankLabel->text = rank > 0 ? StringUtil::GetUIString("PondFishing_Rank", ToNumberString(rank)) : "";
    GUIUtil::SetCrown(crown, rank);
}

// With 1984, 1210 and 905 listed, a size of 1500 gives 1 and a size of 500 gives 3, one past the
// end. A tie takes the place of the listed catch, so 1210 gives 1.
int PondFishingBestWidget::CurrentRank(int size) const {
    // The list is null before the first update.
    int listed = std::min(int(Count(oldFishSizeList)), int(sizeSlot.size()));
    for (int index = 0; index < listed; ++index)
        if (size >= oldFishSizeList[index]) return index;
    return listed;
}

// A catch that isn't among the best still needs somewhere to fly, so it gets the last slot, but no
// slot is marked to flash.
Ptr<SceneObject> PondFishingBestWidget::GetBestListTarget(int index) {
    bool isAmongBest = index < int(sizeSlot.size());
    if (isAmongBest) targetIndex = index;
    return isAmongBest ? sizeSlot.at(size_t(index)) : sizeSlot.back();
}

Ptr<SceneObject> BestCatchesPlace::PlaceFor(int size) {
    auto board = Get<PondFishingBestWidget>();
    return board->GetBestListTarget(board->CurrentRank(size));
}

void BestCatchesPlace::OnRewardLanded() {
    Get<PondFishingBestWidget>()->SafeCall<PondFishingBestWidget>([](auto board) { board->UpdatePondFishingInfo(); });
}

void PondFishingBestWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    ShowTimeLeft();
}

void PondFishingBestWidget::ShowTimeLeft() {
    auto town = DataManager::Instance().Town;
    // IsStarted is checked before the contest's closing time is read below.
    if (!town || !town->PondFishing->IsStarted() || !pondFishingTime) return;
    TimeSpan remaining = ContestOnScreen()->WillCloseAt - ServerClock->Now();
    auto seconds = int64_t(remaining.Seconds());
    // Stores the new second and compares it with the old one in one step, so the text is only
    // built again when the second changes.
    if (std::exchange(secondsShown, seconds) != seconds)
        pondFishingTime->text = StringUtil::GetShortTimeSpanString(remaining);
}
