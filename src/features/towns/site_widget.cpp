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
#include "state/tables/skip_prices.h"
#include "state/town/site_data.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(SiteWidget, PopupBaseType1, (), (OnClickExpand, OnClickCrystal, OnClickShowMe))

static std::array<Ref<Orvo::MaterialItem>, 3> MaterialsOf(const SiteData& site) { // each may be absent
    return {site.SiteRef->Material1, site.SiteRef->Material2, site.SiteRef->Material3};
}

static int CrystalsFor(List<Ref<Orvo::MaterialItem>> materials) {
    int crystals = 0;
    for (auto& material : materials) crystals += DataHelper::CalcCrystalOnItemPrice(material->ItemRef, material->Count);
    return crystals;
}

static void ShowMaterial(Ptr<SceneObject> slot, Ref<Orvo::MaterialItem> material) {
    slot->SetActive(bool(material));
    if (!material) return;
    auto needed = TItem::Of(TItemType::Stuff, *material);
    slot->Get<TItemView>()->SetItem(needed);
    slot->Find("Need")->SetActive(needed.count > 0);
    slot->Find("Free")->SetActive(needed.count == 0);
    slot->Find("ShowMe")->SetActive(needed.Owned() < needed.count);
}

SiteWidget::~SiteWidget() = default;

void SiteWidget::SetSite(Ref<SiteData> site) {
    siteData = site;
    SetDirtyView();
}

SiteWidget::Materials SiteWidget::MissingMaterials() const {
    auto missing = New<Materials>();
    for (auto& needed : MaterialsOf(*siteData)) {
        if (!needed) continue;
        auto lack = New<Orvo::MaterialItem>();
        lack->ItemRef = needed->ItemRef;
        lack->Count = int16_t(needed->Count - TItem::Of(TItemType::Stuff, *needed).Owned());
        if (lack->Count > 0) missing.push_back(lack);
    }
    return missing;
}

void SiteWidget::OnUpdateView() {
    lotName->text = L10N(siteData->SiteRef)->ExtName;
    for (int slot = 0; auto& material : MaterialsOf(*siteData))
        ShowMaterial(needsView->Find(std::to_string(slot++)), material);
    needsView->Get<GridLayout>()->Reposition();

    auto missing = MissingMaterials();
    expandButton->SetActive(missing.empty());
    crystalButton->SetActive(!missing.empty());
    crystalButton->Set(TItem::Crystals(CrystalsFor(missing)));
}

void SiteWidget::OnClickExpand() {
    if (!IsExpanded()) return;
    if (siteData->TryLock())
        NetworkHelper::SendSiteOpen(siteData->SlotId)->Unlock(siteData)->OnSuccess(Action<>([] {
            ChanceOffer::ForgetHesitations(Blueprint::ChanceShopAction::SiteOpen);
        }));
    UIManager::Instance().ChangeToBasicState();
}

void SiteWidget::OnClickCrystal() {
    if (!IsExpanded() || !siteData->TryLock()) return;
    auto wanted = MissingMaterials();
    erase_if(wanted, [](auto& material) { return CrystalsFor({material}) <= 0; });
    auto openAtOnce = [SELF] {
        ForceUpdateView();
        OnClickExpand();
    };
    NetworkHelper::SendBarnMaterialItemBuy(wanted, CrystalsFor(wanted))
        ->Unlock(siteData)
        ->OnSuccess(object, openAtOnce)
        ->OnUnderflowCrystal(Action<>([] { UIManager::Instance().ShowDiamondShopWidget(); }));
}

void SiteWidget::OnClickShowMe(Ptr<SceneObject> button) {
    int itemRef = button->GetInParents<TItemView>()->ItemRefID;
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::Stuff(itemRef, /*onlyTest=*/false);
}

void SiteWidget::OnClickClose() {
    if (!IsExpanded()) return;
    PopupBaseType1::OnClickClose();
    ChanceOffer::CountHesitation(Blueprint::ChanceShopAction::SiteOpen);
}
