/*
 * Lists the seeds that are still closed, and lets the player deliver flowers for them from the
 * barn or buy what is lacking. Each slot copies its seed's counts in UpdateSlot, and derives its
 * labels, limits and prices from these and the current stock. Requests lock the barn's stuff, and
 * their responses look the screen up again by type, because it may have been closed by then.
 */
#include "features/flower_garden/flower_open_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/flower_garden/flower_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "requests/production/pickup_requests.h"
#include "requests/town/material_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/skip_prices.h"
#include "state/town/town_flower_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(FlowerOpenSlot, Component, (), (UpDateDeliveryArrow, OnClickSend, OnClickOpen))
COMPONENT(FlowerOpenWidget, PopupBaseType1)

// ---- a seed

int FlowerOpenSlot::HaveCount() const { return DataManager::Instance().MyAvatar->GetStuffCount(currentFlowerRef); }

// Never negative, even if more was supplied than is needed now.
int FlowerOpenSlot::MissingCount() const { return std::max(maxCount - supplyCount, 0); }

void FlowerOpenSlot::UpdateSlot(int32_t flowerRef) {
    auto& garden = *DataManager::Instance().TownFlower;
    currentFlowerRef = flowerRef;
    supplyCount = garden.GetFlowerSeed(flowerRef)->SupplyCount;
    maxCount = garden.GetNextSeedDeliveryCount();
    icon->texture = ResourceHelper::GetStuffIconTextureById(flowerRef);
    title->text = TownFlowerData::GetFlowerName(flowerRef);

    // If 10 are needed, 3 supplied and 4 in stock, then 7 are missing and 3 lacking: the slider
    // goes up to 4, and crystals can buy 3. With 9 in stock, lacking is -2 and the offer is
    // hidden.
    int lacking = MissingCount() - HaveCount();
    crystal->SetActive(lacking > 0);
    crystal->Set(TItem::Crystals(DataHelper::CalcCrystalOnItemPrice(flowerRef, lacking)));
    delivery->maxValue = std::min(HaveCount(), MissingCount());
    delivery->SetValue(0);
    // Called directly because the labels must follow the new counts even if the slider was already
    // at 0.
    UpDateDeliveryArrow();
}

void FlowerOpenSlot::UpDateDeliveryArrow() {
    int chosen = delivery->value();
    // The lower limit of 1 avoids a division by zero. With 3 of 10 supplied and 2 chosen, the bars
    // stand at 0.3 and 0.5.
    auto shareOf = [&](int count) { return float(count) / float(std::max(maxCount, 1)); };
    std::string left = ToNumberString(HaveCount() - chosen);
    // The colour depends on the whole stock, so choosing all of it shows a plain 0.
    stock->text = StringUtil::GetUIString("Flower_InBarn", HaveCount() < 1 ? "[FC321D]" + left + "[-]" : left);
    slider->Set(shareOf(supplyCount));
    deliverySlider->Set(shareOf(supplyCount + chosen));
    progress->text = ToNumberString(supplyCount + chosen) + "/" + ToNumberString(maxCount);
    // With nothing missing, an empty delivery is allowed, so that a seed that has all it needs
    // isn't stuck.
    send->enableButton = chosen > 0 || MissingCount() == 0;
}

// Called after a response. The player may have closed the screen in the meantime, and opened it again.
static void UpdateSeedOnScreen(int32_t flowerRef) {
    WidgetManager::Instance().TryWith<FlowerOpenWidget>([=](auto screen) { screen->UpdateSlot(flowerRef); });
}

static void OnFlowersSupplied(int32_t flowerRef) {
    auto& widgets = WidgetManager::Instance();
    // A delivery that doesn't complete the seed only refreshes its slot, and the screen stays open
    // for more.
    if (!DataManager::Instance().TownFlower->GetFlowerSeed(flowerRef)->SeedOpen) return UpdateSeedOnScreen(flowerRef);
    widgets.AlertWithString(AlertMessageType::Info,
        StringUtil::GetUIString("Flower_Message_Unlock", TownFlowerData::GetFlowerName(flowerRef)));
    widgets.TryWith<FlowerWidget>([](auto garden) { garden->ForceUpdateView(); });
    widgets.Hide(FlowerOpenWidget::Id);
}

void FlowerOpenSlot::FlowerSeedSupply(int deliveryCount) {
    auto barn = DataManager::Instance().MyAvatar->Stuff;
    if (!barn->TryLock()) return;
    // The response gets a copy of the reference and not the slot, which may be gone or show
    // another seed by then.
    NetworkHelper::SendFlowerSeedSupply(currentFlowerRef, int16_t(deliveryCount))
        ->Unlock(barn)
        ->OnSuccess([flowerRef = currentFlowerRef] { OnFlowersSupplied(flowerRef); });
}

void FlowerOpenSlot::OnClickOpen() {
    auto barn = DataManager::Instance().MyAvatar->Stuff;
    auto lacking = New<Orvo::MaterialItem>();
    lacking->ItemRef = currentFlowerRef;
    lacking->Count = int16_t(MissingCount() - HaveCount());
    // Uses the count as stored in the item, so that the price fits exactly what is requested.
    int price = DataHelper::CalcCrystalOnItemPrice(currentFlowerRef, lacking->Count);
    if (price <= 0 || !barn->TryLock()) return;
    // The purchase is followed by a delivery that locks the same barn, so the lock must be
    // released before that. The slot is also refreshed first, because MissingCount works with its
    // copied counts. The delivery is tied to the slot's object, as it uses the slot itself.
    NetworkHelper::SendBarnMaterialItemBuy({lacking}, price)
        ->Unlock(barn)
        ->OnSuccess([flowerRef = currentFlowerRef] { UpdateSeedOnScreen(flowerRef); })
        ->OnSuccess(object, [SELF] { FlowerSeedSupply(MissingCount()); })
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
}

// ---- the list

void FlowerOpenWidget::OnSetupView() {
    PopupBaseType1::OnSetupView();
    UseBackscreen();
}

void FlowerOpenWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    std::vector<int32_t> closed;
    for (auto& seed : DataManager::Instance().TownFlower->FlowerSeeds)
        if (!seed->SeedOpen) closed.push_back(seed->FlowerRef);
    grid->Fill(closed, [](Ptr<SceneObject> cell, int32_t flower) { cell->Get<FlowerOpenSlot>()->UpdateSlot(flower); });
}

void FlowerOpenWidget::UpdateSlot(int32_t flowerRef) {
    // Updates the matching slot instead of filling the grid again, so the amounts chosen in the
    // other slots are kept.
    for (auto& slot : grid->object->GetAllInChildren<FlowerOpenSlot>())
        if (slot->FlowerRef() == flowerRef) slot->UpdateSlot(flowerRef);
}
