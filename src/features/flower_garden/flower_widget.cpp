/*
 * Lists the garden's seeds, shows how far the next flower has grown, and leads to the screens for
 * opening seeds and buying upgrades. Each FlowerSlot keeps its own copy of a seed's state, and a
 * tap on the switch changes just that copy. ChnageFlowerActive() later compares the copies with
 * the garden's data and sends the result. Filling the grid overwrites the copies, so unsent
 * changes have to go out before anything refills it.
 */
#include "features/flower_garden/flower_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/flower_garden/flower_open_widget.h"
#include "features/flower_garden/flower_upgrade_widget.h"
#include "net/net_message_context.h"
#include "protocol/farm.h"
#include "requests/production/pickup_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/town_flower_data.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(FlowerSlot, Component, (), (OnClickOnOff, OnClickOpenWidget))
COMPONENT(FlowerWidget, PopupBaseType1, (), (OnClickFlowerOpen, OnClickUpgrade))

// ---- a seed

void FlowerSlot::UpdateSlot(const Orvo::FlowerSeed& seed) {
    flowerRef = seed.FlowerRef;
    isOpen = seed.SeedOpen;
    isSwitchedOn = seed.SeedActive;
    flowerImage->texture = ResourceHelper::GetStuffIconTextureById(flowerRef);
    flowerName->text = TownFlowerData::GetFlowerName(flowerRef);
    haveCount->text = ToNumberString(DataManager::Instance().MyAvatar->GetStuffCount(flowerRef));
    border->spriteName = isOpen ? "StitchBoxBrown" : "StitchBoxGray";
    background->SetActive(isOpen);
    switchButton->SetActive(isOpen);
    stock->SetActive(isOpen);
    padlock->SetActive(!isOpen);
    UpdateSwitch();
}

void FlowerSlot::UpdateSwitch() { switchButton->spriteName = isSwitchedOn ? "BulletFrameGreen" : "BulletFrameRed"; }

void FlowerSlot::OnClickOnOff() {
    // Switching on needs no permission. Switching off does, and the question is asked while this
    // slot still counts as active, which CanSwitchOffOrAlert() relies on.
    if (isSwitchedOn && !object->GetInParents<FlowerWidget>()->CanSwitchOffOrAlert()) return;
    isSwitchedOn = !isSwitchedOn;
    UpdateSwitch();
    WidgetManager::Instance().AlertWithString(AlertMessageType::Info,
        StringUtil::GetUIString(isSwitchedOn ? "Flower_Message_On" : "Flower_Message_Off", flowerName->text));
    // Without this, a double tap would switch the seed and at once switch it back.
    UITouches->IgnoreSecondTap(switchButton->object);
}

void FlowerSlot::OnClickOpenWidget() {
    // Goes through the screen instead of opening the widget directly, so that changed switches are
    // sent first.
    if (!isOpen) object->GetInParents<FlowerWidget>()->OnClickFlowerOpen();
}

// ---- the garden

// Returns the seeds to list, the open ones first. The rainbow flower isn't among them, because it appears on its own.
static std::vector<Ref<Orvo::FlowerSeed>> ListedSeeds() {
    std::vector<Ref<Orvo::FlowerSeed>> seeds;
    for (auto& seed : DataManager::Instance().TownFlower->FlowerSeeds)
        if (!TownFlowerData::IsRainbowFlower(seed->FlowerRef)) seeds.push_back(seed);
    // Stable, so the garden's order is kept within both groups: closed A, open B, closed C, open D
    // become B, D, A, C. Only this local list is reordered.
    std::ranges::stable_partition(seeds, [](auto& seed) { return seed->SeedOpen; });
    return seeds;
}

void FlowerWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    // Has to come before UpdateButtons(), which looks at the filled slots to find closed seeds.
    grid->Fill(ListedSeeds(), [](Ptr<SceneObject> cell, auto& seed) { cell->Get<FlowerSlot>()->UpdateSlot(*seed); });
    UpdateProgress();
    UpdateButtons();
}

void FlowerWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    // Keeps the countdown and the bar moving between refills, without touching the slots and their
    // unsent switches.
    if (IsExpanded()) UpdateProgress();
}

void FlowerWidget::UpdateProgress() {
    auto& garden = *DataManager::Instance().TownFlower;
    int grown = garden.GetFlowerSlotCount(), most = garden.GetMaxSlotCount();
    std::string ratio = ToNumberString(grown) + "/" + ToNumberString(most);
    complete->SetActive(grown >= most);
    slider->SetActive(grown < most);
    if (grown >= most) {
        description->text = StringUtil::GetUIString("Flower_CreateMax_Desc");
        completeLabel->text = ratio;
        return;
    }
    // Once the growing time has passed, the difference is negative until the garden's data moves
    // on. Clamping it to zero keeps the bar from going beyond full.
    TimeSpan left = std::max(garden.GetGrowingFlowerTime() - ServerClock->Now(), TimeSpan());
    description->text = StringUtil::GetUIString("Flower_Create_Progress") + " [ " + ratio + " ]";
    // With a growing time of 60 minutes and 15 minutes left, the bar stands at 1 - 15/60 = 0.75.
    slider->Set(1 - float(left.Seconds() / Minutes(garden.GetFlowerCoolTime()).Seconds()));
    // The function expects an end time, so the clamped remainder is added to the current time
    // again.
    time->text = StringUtil::GetStringRemainTime(ServerClock->Now() + left, /*isOverCheck=*/false);
}

// Shows a button for closed seeds and one for upgrades, unless there are none left. A single button is centred.
void FlowerWidget::UpdateButtons() {
    constexpr float Apart = 150;
    auto& garden = *DataManager::Instance().TownFlower;
    bool canOpen = std::ranges::any_of(Slots(), [](auto& slot) { return !slot->IsOpen(); });
    // An upgrade is left if the next level differs in either value. FlowerUpgradeBar recognises
    // its maximum by the same equality.
    bool canUpgrade = garden.GetSlotCount() != garden.GetNextLevelSlotCount() ||
                      garden.GetFlowerCoolTime() != garden.GetNextLevelFlowerCoolTime();
    valueButton->SetActive(canOpen);
    timeButton->SetActive(canUpgrade);
    // Each position depends on whether the other button is shown: both stand at -150 and 150, a
    // single one at 0.
    valueButton->position.x = canUpgrade ? -Apart : 0;
    timeButton->position.x = canOpen ? Apart : 0;
}

// Before opening the next screen, sends which seeds are switched on. A change there refills this screen from the
// garden's data, which would reset switches that haven't been sent. The same applies to OnClickUpgrade.
void FlowerWidget::OnClickFlowerOpen() {
    ChnageFlowerActive();
    WidgetManager::Instance().Show<FlowerOpenWidget>();
}

void FlowerWidget::OnClickUpgrade() {
    ChnageFlowerActive();
    WidgetManager::Instance().Show<FlowerUpgradeWidget>();
}

// ---- the switches

std::vector<Ptr<FlowerSlot>> FlowerWidget::Slots() const { return grid->object->GetAllInChildren<FlowerSlot>(); }

// Two active seeds are needed because the asking slot is still one of them; after the switch, one
// remains. If the player is refused, the alert depends on whether a second open seed exists that
// could be switched on instead, or whether one has to be unlocked first.
bool FlowerWidget::CanSwitchOffOrAlert() const {
    auto slots = Slots();
    if (std::ranges::count_if(slots, [](auto& slot) { return slot->IsActive(); }) >= 2) return true;
    bool hasAnother = std::ranges::count_if(slots, [](auto& slot) { return slot->IsOpen(); }) >= 2;
    WidgetManager::Instance().Alert(
        AlertMessageType::Prohibition, hasAnother ? "Flower_Alert_Confirm" : "Flower_Alert_Unlock");
    return false;
}

void FlowerWidget::OnBeginShrink() {
    PopupBaseType1::OnBeginShrink();
    ChnageFlowerActive();
}

// Sends the complete set of active seeds, not just the differences, so the loop goes on after
// finding a change. A switch that was tapped twice is back at the garden's value and causes no
// request.
void FlowerWidget::ChnageFlowerActive() {
    auto active = New<List<int32_t>>();
    bool isChanged = false;
    for (auto& slot : Slots()) {
        if (slot->IsActive()) active.push_back(slot->FlowerRef());
        auto seed = DataManager::Instance().TownFlower->GetFlowerSeed(slot->FlowerRef()); // null after leaving the town
        // Closed seeds are left out of the comparison. Their IsActive() is false whatever the
        // garden's data says, which could otherwise look like a change.
        isChanged |= seed && slot->IsOpen() && slot->IsActive() != seed->SeedActive;
    }
    if (!isChanged) return;
    NetworkHelper::SendFlowerSeedActive(active)->OnSuccess(
        [] { WidgetManager::Instance().Alert(AlertMessageType::Info, "Flower_Message_Confirm"); });
}
