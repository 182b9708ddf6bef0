// The DwellerWidget tab on which dwellers are sent to work.
#include "characters/npcs/npc_manager.h"
#include "core/game/game_manager.h"
#include "features/dwellers/dweller_widget.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "requests/town/dweller_requests.h"
#include "state/data_manager.h"
#include "state/town/dweller_data.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include <algorithm>

// Fills the workplaces, shows a dweller's tooltip, and turns taps and drags into requests. Working
// dwellers take the first cells in the order in which they started, so their number is also the
// index of the next free cell. The tooltip's dweller is kept in selectedDweller, which the
// tooltip's buttons read and OnHideTooltip clears. Requests are sent only if TryLock succeeds, so
// a tap or drop while the lock is held sends nothing.
static TownData& TownOfDwellers() { return *DataManager::Instance().Town; }

// Returns the working dwellers in the order in which they started.
static std::vector<Ref<DwellerData>> DwellersAtWork() {
    std::vector<Ref<DwellerData>> working;
    std::ranges::copy_if(TownOfDwellers().Dwellers, back_inserter(working), &DwellerData::IsAtWork);
    // Being stable, the sort keeps dwellers with equal start times in the order of the town's
    // list, so they don't swap places between refreshes.
    std::ranges::stable_sort(working, {}, &DwellerData::ActionTimeTick);
    return working;
}

// Returns how many interior points the house needs for this workplace. Workplaces are numbered from 0.
static int GetinteriorPoint(int slotNo) {
    // Finds the row with the largest Capacity up to slotNo + 1, whatever the order of the table.
    // With rows for 1, 2 and 4, slotNo 2 looks for 3 and gets the points of row 2. Without a
    // matching row the result is 0.
    int capacity = 0, points = 0;
    for (auto [id, row] : Table<Blueprint::DwellerActionSlot>())
        if (row->Capacity <= slotNo + 1 && row->Capacity > capacity) {
            capacity = row->Capacity;
            points = row->InteriorPoint;
        }
    return points;
}

void DwellerWidget::ResetActionView() {
    actionWaitGrid->Fill(TownOfDwellers().Dwellers,
        [](Ptr<SceneObject> cell, auto& dweller) { cell->Get<DwellerActionWaitSlot>()->Show(dweller); });

    auto working = DwellersAtWork();
    const int points = DataManager::Instance().MyHouse->InteriorPoint;
    bool isLast = false; // set at the first locked workplace, because the others aren't shown
    // The first case that fits wins. With 2 at work, a capacity of 3, and points enough for place
    // 3 but not for 4, places 0 and 1 show dwellers, 2 is empty, 3 can be unlocked and 4 is
    // locked.
    for (int place = 0; auto& object : actionGrid->Children()) {
        auto slot = object->Get<DwellerActionSlot>();
        // Reads isLast before this cell can set it, so the first locked workplace itself stays
        // visible.
        object->SetActive(!isLast);
        if (size_t(place) < working.size())
            slot->ShowDweller(working[size_t(place)]);
        else if (place < TownOfDwellers().DwellerActionCapacity)
            slot->ShowEmpty();
        else if (GetinteriorPoint(place) <= points)
            slot->ShowUnlockable();
        else
            slot->ShowLocked(GetinteriorPoint(place)), isLast = true;
        ++place;
    }
}

void DwellerWidget::OnClickIncreaseCapacity() {
    if (requests->TryLock()) NetworkHelper::SendDwellerActionCapacityIncrease()->Unlock(requests);
}

// ---- the tooltip of a dweller

void DwellerWidget::ShowTooltip(Ref<DwellerData> dweller, Ptr<SceneObject> beside) {
    constexpr Vec3 aboveIt{0, 130, 0};
    if (UIManager::Instance().IsTutorialMode()) return;
    selectedDweller = dweller;
    tooltip->SetActive(true);
    tooltipCard->SetWorldPosition(beside->WorldPosition());
    // Has to follow SetWorldPosition, which would otherwise overwrite the offset.
    tooltipCard->position += aboveIt;
    tooltipName->text = DwellerTexts::NameOf(*dweller->DwellerRef);
    tooltipBoost->text = DwellerTexts::BoostText(*dweller->DwellerRef);
    positionButton->enableButton = dweller->IsAtWork() && DataManager::Instance().IsOutdoor();
    stopButton->enableButton = dweller->IsAtWork();
}

void DwellerWidget::OnHideTooltip() {
    selectedDweller = nullptr;
    tooltip->SetActive(false);
}

void DwellerWidget::OnClickDwellerPosition() {
    auto npc = selectedDweller ? NPCManager::Instance().GetNPC(selectedDweller->DwellerRef->ID) : nullptr;
    // Without a selected dweller or an NPC to look at, the screen stays open.
    if (!npc) return;
    UIManager::Instance().ChangeToBasicState();
    GameManager->Scene->CameraController->SetLookAtTarget(npc->object);
}

void DwellerWidget::OnClickActionStop() {
    if (!selectedDweller || !requests->TryLock()) return;
    NetworkHelper::SendDwellerActionStop(selectedDweller->GroupID)->Unlock(requests);
    // Has to come after the request, which still reads selectedDweller. If the lock is taken, the
    // tooltip stays open.
    OnHideTooltip();
}

// ---- dragging

Ptr<DwellerActionSlot> DwellerWidget::FindFreeActionSlot() const {
    const size_t taken = DwellersAtWork().size();
    // Both limits are needed: the capacity says what the player may use, and the number of cells
    // keeps the index valid. With 2 at work and a capacity of 3, the result is cell 2.
    bool isFree = int(taken) < TownOfDwellers().DwellerActionCapacity && taken < actionGrid->Children().size();
    return isFree ? actionGrid->Children()[taken]->Get<DwellerActionSlot>() : nullptr;
}

void DwellerWidget::OnDragStartActionSlot() {
    isSlotDragging = true;
    OnHideTooltip();
}

static Ref<DwellerData> FindResting(int64_t group) { // null: the dweller is at work, or doesn't live here
    auto dweller = TownOfDwellers().FindDweller(int32_t(group));
    return dweller && !dweller->IsAtWork() ? dweller : nullptr;
}

void DwellerWidget::ShowPossibleActionSlot(int64_t group) {
    // Applies the conditions of RunDwellerActionSlot, so no dweller is previewed whom a drop would
    // refuse.
    auto dweller = requests->IsLocked() ? nullptr : FindResting(group);
    if (auto place = FindFreeActionSlot()) place->ShowPossible(dweller ? dweller->DwellerRef : nullptr);
}

void DwellerWidget::HidePossibleActionSlot() {
    if (auto place = FindFreeActionSlot()) place->ShowPossible(nullptr);
}

void DwellerWidget::RunDwellerActionSlot(int64_t group) {
    auto dweller = FindResting(group);
    // TryLock comes last, because a lock taken without a dweller or a free place would have no
    // request to release it.
    if (dweller && FindFreeActionSlot() && requests->TryLock())
        NetworkHelper::SendDwellerActionRun(dweller->GroupID, dweller->DwellerRef->ID)->Unlock(requests);
}
