/*
 * Runs the storage screen in three forms: with all tabs, for one store alone (hideTab), or as a
 * picker of goods for a parcel (isPackageMode). The opener sets these fields first; OnStart then
 * picks the tab and OnUpdateView arranges the panels. UpdateItemView is the shared refresh of
 * gauges, upgrade button and list, also used after a tab click and by the upgrade popup. In a
 * parcel, a tapped cell becomes packageSlotData, carries the chosen count and is finally handed to
 * the package screen.
 */
#include "features/storage/storage_widget.h"
#include "engine/object/component_type.h"
#include "features/storage/storage_upgrade_widget.h"
#include "foundation/go_action.h"
#include "protocol/factory.h"
#include "protocol/storage.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/screen_messages.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(StorageWidget, PopupBaseType1, (),
    (UpdateStorageUpgrade, OnClickTab, OnClickExpandUpgradeView, OnClickSendPackage, ShowDiamondShop))

void StorageWidget::OpenSiloOrBarn(bool isSeed, bool startAsExpandView) {
    // Stored before the screen opens, because OnStart selects its tab from this value.
    UIManager::Instance().SetTabIndex(UITabs::Storage, isSeed ? TabIndexSeed : TabIndexStuff);
    UIManager::Instance().ChangeToGUIView<StorageWidget>(GUIViewOption::Default, [=](auto screen) {
        screen->hideTab = true;
        screen->startAsExpandView = startAsExpandView;
    });
}

void StorageWidget::OnStart() {
    // Stuff is the barn's storage type. If nothing has been selected yet, a parcel starts with the
    // silo.
    bool choseFromBarn = packageSlotData && packageSlotData->StorageType == StorageType::Stuff;
    if (isPackageMode)
        tabs->Select(choseFromBarn ? TabIndexStuff : TabIndexSeed);
    else
        tabs->Select(UIManager::Instance().GetTabIndex(UITabs::Storage));
}

void StorageWidget::OnUpdateView() {
    UpdateTabs();
    list->SetActive(!isPackageMode);
    packageList->SetActive(isPackageMode);
    packageSelectItem->SetActive(isPackageMode);
    help->SetActive(!isPackageMode); // the help would lead the player away from the parcel
    crystals->SetActive(DataManager::Instance().IsInMyTown());
    if (isPackageMode) packageSelectItem->Show(packageSlotData);
    UpdateItemView();
    // Must come last: OnClickExpandUpgradeView does nothing unless UpdateItemView has made the
    // expand button visible. The exchange clears the flag, so later updates of the view don't open
    // the popup again.
    if (std::exchange(startAsExpandView, false)) OnClickExpandUpgradeView();
}

void StorageWidget::UpdateTabs() {
    for (int index = 0; auto& tab : tabs->object->Children()) {
        // A parcel shows every tab but the pieces. Otherwise hideTab leaves just the current tab,
        // and without it all of them are shown.
        tab->SetActive(isPackageMode ? index != TabIndexPiece : !hideTab || index == tabs->Current());
        ++index;
    }
    tabs->Get<GridLayout>()->Reposition();
    title->StringID = !hideTab ? "Title_Asset" : IsSeedTab() ? "Title_Silo" : "Title_Barn";
    emblem->spriteName = hideTab && IsSeedTab() ? "StorageSilo" : "StorageBarn";
}

void StorageWidget::OnClickTab() {
    // The celebration belongs to the store that was just enlarged, so it mustn't stay in front of
    // another tab.
    expandComplete->Hide();
    UpdateItemView();
}

void StorageWidget::UpdateItemView() {
    StorageItemSlot::HideTooltip();
    ShowUsage(seedUsage, /*isSeed=*/true);
    ShowUsage(stuffUsage, /*isSeed=*/false);
    usages->Reposition();
    UpdateUpgradeButton();
    RefreshSlots();
}

void StorageWidget::ShowUsage(Ptr<SlideBar> gauge, bool isSeed) {
    auto store = SiloOrBarn(isSeed);
    // A store counts as full from its capacity upwards: with room for 100, both 100 and 105 turn
    // the gauge red.
    bool isFull = store->TotalCount() >= store->Capacity();
    // When the screen is about one store, only the gauge of that store remains.
    gauge->SetActive(!hideTab || isSeed == IsSeedTab());
    gauge->value = FillRatio(*store);
    gauge->Find("Bar")->Get<SpriteView>()->spriteName = isFull ? "GaugeRed" : "GaugeGreen";
    gauge->Find("Count")->Get<TextLabel>()->text = CountText(store->TotalCount(), store->Capacity(), isFull);
}

void StorageWidget::UpdateUpgradeButton() {
    // There is no upgrade to offer in a parcel, on the piece tab or at the highest grade. In these
    // cases next is null and the button is hidden.
    auto next = isPackageMode || tabs->Current() == TabIndexPiece ? nullptr : NextStoreGrade(IsSeedTab());
    expand->SetActive(bool(next));
    if (!next) return;
    expand->Find("Icon")->Get<SpriteView>()->spriteName = IsSeedTab() ? "StorageSilo" : "StorageBarn";
    expand->Find("New")->SetActive(HasMaterialsFor(*next));
}

void StorageWidget::OnClickExpandUpgradeView() {
    auto& widgets = WidgetManager::Instance();
    auto open = widgets.Get<StorageUpgradeWidget>();
    // Refuses while the popup is already open, while a request holds the barn's lock, which serves
    // the silo too, and while the last upgrade is being celebrated.
    bool isBusy =
        (open && open->IsExpanded()) || SiloOrBarn(/*isSeed=*/false)->IsLocked() || expandComplete->IsPlaying();
    // A hidden button means that there may be no next grade, and the upgrade popup must not be
    // opened without one. The check matters because OnUpdateView also calls this method without a
    // click.
    if (isBusy || !expand->ActiveSelf()) return;
    StorageItemSlot::HideTooltip();
    widgets.Show<StorageUpgradeWidget>([isSeed = IsSeedTab()](auto upgrade) { upgrade->isSeed = isSeed; });
}

void StorageWidget::ShowDiamondShop() { Screens::BrowseMoneyShop(Blueprint::MultiShopType::CrystalShop); }

// ---- the list

std::vector<Ref<StorageCellData>> StorageWidget::GoodsCells(bool isSeed) {
    auto store = SiloOrBarn(isSeed);
    std::vector<Ref<StorageCellData>> cells;
    for (auto& [refID, item] : store->Items) {
        if (!item->StuffRef) continue; // this client's tables don't contain the item yet
        auto cell = cells.emplace_back(New<StorageCellData>(store->StorageType, refID, item->Count()));
        if (!isPackageMode) continue;
        cell->PackageMode = true;
        // With 5 owned and 2 of them unlocked, the cell offers 2. With none unlocked it still
        // shows all 5 but is marked as locked, and PackageItemChoice then hides its select button.
        cell->IsLock = item->UnlockCount() < 1;
        if (!cell->IsLock) cell->TotalCount = item->UnlockCount();
        cell->OnClick = [screen = Ptr(this)](auto chosen) { screen->UpdatePackageItem(chosen); };
    }
    return cells;
}

static std::vector<Ref<StorageCellData>> PieceCells() {
    auto me = DataManager::Instance().MyAvatar;
    std::vector<Ref<StorageCellData>> cells;
    for (auto& [refID, item] : me->Specialty->Items)
        cells.push_back(New<StorageCellData>(StorageType::Specialty, refID, item->Count));
    for (auto& [refID, item] : me->Artifact->Items)
        cells.push_back(New<StorageCellData>(StorageType::Artifact, refID, item->Count));
    return cells;
}

void StorageWidget::RefreshSlots() {
    // Indexed by the current tab, so the order must match the tab indices.
    constexpr const char* emptyTexts[] = {"Storage_EmptySilo", "Storage_EmptyBarn", "Storage_EmptyPiece"};
    auto cells = tabs->Current() == TabIndexPiece ? PieceCells() : GoodsCells(IsSeedTab());
    // Sorting by type first keeps makers and decorations in separate groups on the piece tab.
    // Within a type, the RefID gives a stable order across refreshes.
    std::ranges::sort(cells, {}, [](auto& cell) { return std::pair(cell->StorageType, cell->RefID); });

    Ptr<SceneObject> panel = isPackageMode ? packageList : list;
    auto grid = panel->GetInChildren<UIReuseGrid>();
    grid->ClearItem();
    for (auto& cell : cells) grid->AddItem(cell);
    // Has to follow AddItem, because newly built cells start out unselected.
    MarkChosen(grid);
    grid->ResetPosition();
    panel->Find("Empty")->SetActive(cells.empty());
    auto hint = panel->Find("Empty/Text")->Get<TLocalizedString>();
    hint->stringID = emptyTexts[tabs->Current()];
    hint->UpdateString();
}

// ---- a parcel

void StorageWidget::UpdatePackageItem(Ref<StorageCellData> data) {
    packageSlotData = data;
    // The panel works on this very cell, so the count that the player sets there is still in
    // packageSlotData when the parcel is sent.
    packageSelectItem->Show(data);
    MarkChosen(packageList->GetInChildren<UIReuseGrid>());
}

void StorageWidget::MarkChosen(Ptr<UIReuseGrid> grid) {
    // 0 stands for no selection, so it must not be the RefID of any goods.
    const int chosen = packageSlotData ? packageSlotData->RefID : 0;
    // Compares RefIDs instead of the cells themselves. Each refresh builds new cells, while
    // packageSlotData keeps the old one, and the selected goods must stay marked after a change of
    // tabs.
    grid->ForEachItem<StorageCellData>([=](auto cell) { cell->IsChosen = cell->RefID == chosen; });
    grid->UpdateAll();
}

void StorageWidget::OnClickSendPackage() {
    auto goods = New<Orvo::MaterialItem>();
    goods->ItemRef = packageSlotData->RefID;
    goods->Count = int16_t(packageSlotData->UsedCount);
    // The confirmation gets this action to call back. It returns to the package screen only if
    // this screen is still alive.
    auto send = GOAction<>::New(object)->OnLive([SELF] { ReturnToPackage(packageSlotData); });
    WidgetManager::Instance().CropSeedConfirm({goods}, send->ToAction());
}

void StorageWidget::ReturnToPackage(Ref<StorageCellData> chosen) {
    TellScreen("Package Widget", "EnableView", chosen);
    Hide();
}

// ---- closing

void StorageWidget::OnClickClose() {
    // Leaving the picker passes null, so the package screen is enabled again without any goods.
    // During the opening or closing of the screen, the base class handles the click.
    if (isPackageMode && IsExpanded()) return ReturnToPackage(nullptr);
    PopupBaseType1::OnClickClose();
}

void StorageWidget::OnBeginShrink() {
    expandComplete->Hide();
    StorageItemSlot::HideTooltip();
    // The upgrade popup lies in front of this screen and works on it, so it has to go as well.
    WidgetManager::Instance().Hide(StorageUpgradeWidget::Id);
    // Remembers the tab for the next opening, when OnStart reads it back.
    UIManager::Instance().SetTabIndex(UITabs::Storage, tabs->Current());
}
