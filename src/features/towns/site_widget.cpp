/*
 * Shows the materials that a lot needs, with one of two buttons: open the lot, or buy what is
 * missing for crystals. The drawing and the purchase work out the shortfall from the same three
 * materials. A purchase that succeeds redraws the view and continues with the code of the open
 * button. The lot's data is also the lock for both requests.
 */
#include "features/towns/site_widget.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/shops/offers/chance_offer.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/town.h"
#include "requests/town/material_requests.h"
#include "requests/town/town_requests.h"
#include "state/avatar/shortfall.h"
#include "state/town/site_data.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(SiteWidget, PopupBaseType1, (), (OnClickExpand, OnClickCrystal, OnClickShowMe))

static Shortfall::Materials MaterialsOfSite(const SiteData& site) { // each of the three may be null
    return {site.SiteRef->Material1, site.SiteRef->Material2, site.SiteRef->Material3};
}

// A slot without a material is hidden. A material with a count of 0 stays visible, but is marked
// as free.
static void UpdateMaterialSlot(Ptr<SceneObject> slot, Ref<Orvo::MaterialItem> material) {
    slot->SetActive(bool(material));
    if (!material) return;
    auto needed = TItem::Of(TItemType::Stuff, *material);
    slot->Get<TItemView>()->SetItem(needed);
    slot->Find("Need")->SetActive(needed.count > 0);
    slot->Find("Free")->SetActive(needed.count == 0);
    slot->Find("ShowMe")->SetActive(!needed.PlayerHasEnough());
}

SiteWidget::~SiteWidget() = default;

void SiteWidget::SetSite(Ref<SiteData> site) {
    siteData = site;
    SetDirtyView();
}

void SiteWidget::OnUpdateView() {
    lotName->text = L10N(siteData->SiteRef)->ExtName;
    for (int slot = 0; auto& material : MaterialsOfSite(*siteData))
        UpdateMaterialSlot(needsView->Find(std::to_string(slot++)), material);
    // Comes after the loop, because the loop decides which slots are active.
    needsView->Get<GridLayout>()->Reposition();

    auto missing = Shortfall::Of(MaterialsOfSite(*siteData));
    expandButton->SetActive(missing.IsNone());
    crystalButton->SetActive(!missing.IsNone());
    crystalButton->Set(TItem::Crystals(missing.CrystalPrice()));
}

void SiteWidget::OnClickExpand() {
    if (!IsExpanded()) return;
    // Without the lock no request is sent, but the screen is left all the same.
    if (siteData->TryLock())
        NetworkHelper::SendSiteOpen(siteData->SlotId)->Unlock(siteData)->OnSuccess([] {
            ChanceOffer::ResetHesitations(Blueprint::ChanceShopAction::SiteOpen);
        });
    UIManager::Instance().ChangeToBasicState();
}

void SiteWidget::OnClickCrystal() {
    // The lock is tried last, so that a screen that isn't expanded can't take it and leave it
    // locked.
    if (!IsExpanded() || !siteData->TryLock()) return;
    // Worked out again at the click, so that the materials and the price sent match what the
    // player owns now.
    auto missing = Shortfall::Of(MaterialsOfSite(*siteData));
    auto openAtOnce = [SELF] {
        ForceUpdateView();
        // This takes the lock again, so the purchase must have released it by then.
        OnClickExpand();
    };
    NetworkHelper::SendBarnMaterialItemBuy(missing.BuyableMaterials(), missing.CrystalPrice())
        ->Unlock(siteData)
        ->OnSuccess(object, openAtOnce)
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
}

void SiteWidget::OnClickShowMe(Ptr<SceneObject> button) {
    // Read first, because the button belongs to the screen that the next line leaves.
    int itemRef = button->GetInParents<TItemView>()->ItemRefID;
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::ShowWayToStuff(itemRef);
}

// Only a close through here is recorded as a hesitation. OnClickExpand leaves without calling
// this, and a successful opening resets the hesitations.
void SiteWidget::OnClickClose() {
    if (!IsExpanded()) return;
    PopupBaseType1::OnClickClose();
    ChanceOffer::RecordHesitation(Blueprint::ChanceShopAction::SiteOpen);
}
