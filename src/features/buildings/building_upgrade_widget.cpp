/*
 * Shows a building's present grade beside the next one, then shows the price in a second popup and
 * sends the upgrade. BuildingUpgradeWidget works out both grades from the building's type and
 * grade ID, and on OK passes the next one to BuildingUpgradeReqWidget. That popup takes either
 * coins or materials, and both ways lead through its OnClickOK and SendPacket. It keeps only the
 * building's ID and looks the building up when needed, and the building's lock keeps a purchase of
 * materials and an upgrade from overlapping.
 */
#include "features/buildings/building_upgrade_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "features/buildings/grade_views.h"
#include "features/buildings/upgrade_request.h"
#include "features/quests/quest_manager.h"
#include "features/shops/offers/chance_offer.h"
#include "net/net_message_context.h"
#include "protocol/town.h"
#include "requests/town/material_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/town/building_data.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(BuildingUpgradeWidget, PopupBaseType1, (), (OnClickOK))
COMPONENT(BuildingUpgradeReqWidget, PopupBaseType1, (), (OnClickOK, OnClickCrystal))

// ---- the two grades

void BuildingUpgradeWidget::SetTargetInfo(IdentifierType buildingType, int64_t buildingNo, int32_t buildingRefId) {
    building = {buildingType, buildingNo};
    present = BuildingGrade::Of(buildingType, buildingRefId);
    next = BuildingGrade::NextOf(buildingType, buildingRefId);
}

void BuildingUpgradeWidget::OnUpdateView() {
    if (!next) return;
    title->Text = StringUtil::GetUIString("Title_Upgrade", next->name);
    GradeViews::ShowCard(beforeView, *present);
    GradeViews::ShowCard(afterView, *next);
    price->SetActive(next->price != 0);
    price->Set(TItem::Coins(next->price));
    UpdateComparison(sizeView, &BuildingGrade::roomSize);
    UpdateComparison(standView, &BuildingGrade::stands);
    UpdateComparison(riverFishView, &BuildingGrade::riverFish);
    UpdateComparison(seaFishView, &BuildingGrade::seaFish);
    // Must follow the comparisons, which decide the rows that are visible.
    grid->Reposition();
    description->text = next->description;
    GradeViews::UpdateLevelLock(button, *next);
}

void BuildingUpgradeWidget::UpdateComparison(Ptr<SceneObject> row, std::string BuildingGrade::* room) {
    // Only the next grade decides this: the row is hidden if that grade has no text for it, even
    // if the present grade has one.
    row->SetActive(!((*next).*room).empty());
    row->Find("Before")->Get<TextLabel>()->text = (*present).*room;
    row->Find("After")->Get<TextLabel>()->text = (*next).*room;
}

void BuildingUpgradeWidget::OnClickOK() {
    if (!next) return;
    // The quest limit is checked only for a shop that is still broken. With a limit of 30, main
    // quest 29 brings up the alert, and main quest 30 goes on to the price.
    bool isBrokenShop = building.Type == IdentifierType::Shop && present->isBroken;
    if (isBrokenShop && next->questLimit > QuestManager::Instance().MainQuestRef())
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_NeedClearQuest");
    requirementView->SetTargetInfo(building, present->name, *next);
    requirementView->Expand();
}

// ---- the price

static void LeaveUpgradeScreen() {
    UIManager::Instance().DeselectObject();
    UIManager::Instance().ChangeToBasicState();
}

void BuildingUpgradeReqWidget::SetTargetInfo(InstanceID buildingId, std::string presentName, BuildingGrade nextGrade) {
    building = buildingId;
    currentName = presentName;
    next = nextGrade;
    SetDirtyView();
}

Ref<BuildingData> BuildingUpgradeReqWidget::Building() const { return At(DataManager::Instance().Buildings, building); }

void BuildingUpgradeReqWidget::OnUpdateView() {
    beforeName->text = currentName;
    afterName->text = next.name;
    // Coins take precedence: a grade with a price of 500 and a list of materials shows only the
    // coins. A grade with neither shows the coin view with 0.
    bool takesMaterials = next.price == 0 && !next.materials.empty();
    coinView->SetActive(!takesMaterials);
    coinView->Set(TItem::Coins(next.price));
    materialView->SetActive(takesMaterials);
    // These are the buttons for coins. They are set each time, because UpdateMaterialView may have
    // swapped them for an earlier grade.
    okButton->SetActive(true);
    crystalButton->SetActive(false);
    if (takesMaterials) UpdateMaterialView();
}

void BuildingUpgradeReqWidget::UpdateMaterialView() {
    materialView->SetItems(TItems().Add(TItemType::Stuff, next.materials));
    for (auto& slot : materialView->Views()) {
        auto showMe = slot->object->Find("ShowMe");
        showMe->SetActive(!slot->Item().PlayerHasEnough());
        showMe->Get<PushButton>()->onClick = [SELF, slot] { OnClickShowMe(slot->object); };
    }
    // One of the two buttons is visible at a time, so crystals are offered only while something is
    // missing.
    auto missing = Shortfall::Of(next.materials);
    okButton->SetActive(missing.IsNone());
    crystalButton->SetActive(!missing.IsNone());
    crystalButton->Set(TItem::Crystals(missing.CrystalPrice()));
}

void BuildingUpgradeReqWidget::OnClickCrystal() {
    // The lock is held during the purchase and has to be released before goOn runs, since
    // OnClickOK returns at once on a locked building. If the popup is no longer expanded by then,
    // OnClickOK also returns, so the materials are bought but no upgrade is sent.
    if (!IsExpanded() || !Building()->TryLock()) return;
    auto missing = Shortfall::Of(next.materials);
    auto goOn = [SELF] {
        UpdateMaterialView();
        OnClickOK();
    };
    NetworkHelper::SendBarnMaterialItemBuy(missing.BuyableMaterials(), missing.CrystalPrice())
        ->Unlock(Building())
        ->OnSuccess(object, goOn)
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
}

void BuildingUpgradeReqWidget::OnClickOK() {
    // Only tests the lock, because RequestUpgrade takes it itself and would do nothing if it were
    // already held here.
    if (!IsExpanded() || Building()->IsLocked()) return;
    if (coinView->CanPay()) return SendPacket();
    Screens::ShowCoinShopWidget(GOAction<>::New(object)->OnLive([SELF] { ForceUpdateView(); }));
}

void BuildingUpgradeReqWidget::SendPacket() {
    RequestUpgrade(Building(), next.id);
    Hide();
    LeaveUpgradeScreen();
}

void BuildingUpgradeReqWidget::OnClickShowMe(Ptr<SceneObject> slot) {
    int itemRef = slot->Get<TItemView>()->ItemRefID;
    Hide();
    LeaveUpgradeScreen();
    ShortCutHelper::ShowWayToStuff(itemRef);
}

void BuildingUpgradeReqWidget::OnClickClose() { // closes only this popup, not the screen behind it
    if (!IsExpanded()) return;
    Shrink();
    // SendPacket and OnClickShowMe call Hide instead, so they don't count as hesitation.
    // RequestUpgrade resets the hesitations once a house upgrade succeeds.
    if (building.Type == IdentifierType::House)
        ChanceOffer::RecordHesitation(Blueprint::ChanceShopAction::HouseUpgrade);
}
