/*
 * Runs the popup in which a player supplies a facility's three materials or pays crystals for the
 * missing ones. Needs combines the table row, the quantities already supplied and the player's
 * stock, and the view, the price and the requests are worked out from it. Changes to the stock,
 * the supplied quantities or the facility's lock set viewIsDirty, and OnUpdateState redraws.
 * Requests hold the facility's lock until they finish, which also disables the buttons. The data
 * member must be set before the view is set up.
 */
#include "features/facilities/facility_widget.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/shops/offers/chance_offer.h"
#include "net/net_message_context.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "requests/town/facility_requests.h"
#include "requests/town/material_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/gui_util.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(FacilityNeedSlot, Component, (index), (OnClickSupply, OnClickShowMe))
COMPONENT(FacilityWidget, PopupBaseType1, (), (OnClickExpand, OnClickCrystal))

// ---- a material

void FacilityNeedSlot::UpdateSlot(FacilityNeed shown, bool isLocked) {
    need = shown;
    // An itemRef of 0 means that the facility has no such material, so the slot is hidden.
    SetActive(need.itemRef != 0);
    if (need.itemRef == 0) return;
    item->SetItem({TItemType::Stuff, need.itemRef});
    quantities->SetActive(need.required > 0);
    quantities->Set(need.have, need.required);
    // A material with a Count of 0 shows this mark and the check, because its required is 0 too.
    // One that has been fully supplied shows just the check.
    free->SetActive(need.isUnneeded);
    check->SetActive(need.required == 0);
    showMe->SetActive(need.required > 0 && need.have == 0);
    supply->SetActive(need.SuppliableCount() > 0);
    supply->Set({TItemType::Stuff, need.itemRef, need.SuppliableCount()});
    supplyEnabler->enableButton = !isLocked;
}

// The index picks both the slot and the entry of Needs, so it must match the slot's place among
// its siblings.
void FacilityNeedSlot::OnClickSupply() { object->GetInParents<FacilityWidget>()->OnClickSupply(size_t(index)); }

void FacilityNeedSlot::OnClickShowMe() {
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::ShowWayToStuff(need.itemRef);
}

// ---- the view

static FacilityNeed NeedOf(Ref<Orvo::MaterialItem> material, int32_t supplied) {
    if (!material) return {};
    // With a Count of 5 and 4 supplied, 1 is still required. The max keeps an oversupply at 0
    // instead of a negative count.
    return {.itemRef = material->ItemRef,
        .required = std::max(material->Count - supplied, 0),
        .have = DataManager::Instance().MyAvatar->Stuff->FindItemByRefID(material->ItemRef),
        .isUnneeded = material->Count == 0};
}

std::array<FacilityNeed, 3> FacilityWidget::Needs() const {
    auto row = data->FacilityRef;
    return {NeedOf(row->Material1, data->Material1Qty), NeedOf(row->Material2, data->Material2Qty),
        NeedOf(row->Material3, data->Material3Qty)};
}

// Lists what the facility still requires, without taking off the player's stock here. Finished
// materials are left out, and the others must fit into an int16_t.
Shortfall FacilityWidget::MissingMaterials() const {
    auto needed = New<Shortfall::Materials>();
    for (auto& need : Needs()) {
        if (need.required == 0) continue;
        needed.push_back(New<Orvo::MaterialItem>());
        needed.back()->ItemRef = need.itemRef;
        needed.back()->Count = int16_t(need.required);
    }
    return Shortfall::Of(needed);
}

void FacilityWidget::OnSetupView() {
    auto row = data->FacilityRef;
    title->Text = L10N(row)->ExtName;
    picture->texture = ResourceHelper::GetFieldDecoIconTextureByName(row->BundleNumber, row->Exterior);
    // The handlers just set a flag, so an answer that changes several values at once leads to one
    // redraw.
    DataManager::Instance().MyAvatar->Stuff->FxChangedAt.Subscribe(this, [this](auto) { viewIsDirty = true; });
    data->Lock.Subscribe(this, [this](auto) { viewIsDirty = true; });
    for (auto* supplied : {&data->Material1Qty, &data->Material2Qty, &data->Material3Qty})
        supplied->Subscribe(this, [this](auto) { viewIsDirty = true; });
}

void FacilityWidget::OnUpdateState() {
    if (viewIsDirty) OnUpdateView();
}

bool FacilityWidget::ShouldClose() const { return data->FacilityState == Orvo::FacilityState::Normal; }

void FacilityWidget::OnUpdateView() {
    // Cleared first, so a change that arrives while drawing still causes another redraw.
    viewIsDirty = false;
    for (size_t index = 0; auto& need : Needs())
        needsView->object->Children().at(index++)->Get<FacilityNeedSlot>()->UpdateSlot(need, data->IsLocked());
    needsView->Reposition();

    // A price of 0 means there is nothing to buy and shows the complete button; a positive price
    // shows the crystal button in its place.
    int32_t price = MissingMaterials().CrystalPrice();
    completeButton->SetActive(price == 0);
    crystalButton->SetActive(price > 0);
    crystalPrice->Set(TItem::Crystals(price));
    completeButton->enableButton = crystalButton->enableButton = !data->IsLocked();
}

// ---- supplying materials

void FacilityWidget::Supply(Quantities quantities, Action<> ifUnfinished) {
    if (!IsExpanded() || !data->TryLock()) return;
    auto request = NetworkHelper::SendFacilityMaterialAddAndComplete(data, quantities[0], quantities[1], quantities[2]);
    // The answer may come after the popup is gone. The facility is therefore captured apart from
    // the screen, so a completion still resets the hesitations.
    request->Unlock(data)->OnSuccess([screen = Ptr(this), facility = data, ifUnfinished] {
        bool isComplete = facility->FacilityState == Orvo::FacilityState::Normal;
        if (isComplete)
            ChanceOffer::ResetHesitations(Blueprint::ChanceShopAction::FacilityComplete);
        else if (screen && screen->IsExpanded()) // the player may be on another screen by now
            Call(ifUnfinished);
    });
}

void FacilityWidget::OnClickSupply(size_t index) {
    Ptr<SceneObject> slot = needsView->object->Children().at(index);
    // Read before sending, because the answer changes the counts and the effect must show the
    // amount that was sent.
    FacilityNeed need = Needs().at(index);
    Quantities quantities{};
    // The other entries stay 0, so a tap on index 1 sends {0, n, 0}.
    quantities[index] = need.SuppliableCount();
    Supply(quantities, [slot, need] {
        constexpr float scale = 1.5f;
        AssetChangesetManager::Instance().EnqueueConsumeEffectStuff(New<AssetBasketData>(),
            GUIUtil::UIWorldToUIScreenPoint(slot->WorldPosition()), Row<Blueprint::Stuff>(need.itemRef),
            -need.SuppliableCount(), /*coinDelta=*/0, scale);
    });
}

void FacilityWidget::OnClickExpand() {
    auto needs = Needs();
    Supply({needs[0].SuppliableCount(), needs[1].SuppliableCount(), needs[2].SuppliableCount()}, nullptr);
}

void FacilityWidget::OnClickCrystal() {
    if (!IsExpanded()) return;
    int32_t price = MissingMaterials().CrystalPrice();
    // Checked before the lock is taken, so this way out has nothing to release.
    if (!TItem::Crystals(price).PlayerHasEnough()) {
        OnClickClose();
        return Screens::ShowDiamondShopWidget();
    }
    if (!data->TryLock()) return;
    // Unlock comes before OnSuccess because OnClickExpand takes the same lock again in Supply,
    // which would return early if it were still held.
    NetworkHelper::SendBarnMaterialItemBuy(MissingMaterials().BuyableMaterials(), price)
        ->Unlock(data)
        ->OnSuccess(object, [SELF] { OnClickExpand(); })
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
}

void FacilityWidget::OnClickClose() {
    if (!IsExpanded()) return;
    PopupBaseType1::OnClickClose();
    // Leaving before the facility is finished counts as a hesitation. The guard above keeps a
    // repeated close from recording a second one.
    if (!ShouldClose()) ChanceOffer::RecordHesitation(Blueprint::ChanceShopAction::FacilityComplete);
}
