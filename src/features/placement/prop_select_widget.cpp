/*
 * Fills a strip of cards from the remembered tab and filters, and keeps tabs, badges and hints in
 * step with it. `choice` is the state the methods share: opening loads it, a tab change writes to
 * it, and FetchDataToGrids turns it into cards and remembers it again. OpenAt uses the same store
 * from outside: it remembers a new choice before it changes the state, and OnUpdateView then reads
 * it. To point at an item, the catalogue must first be expanded, then scrolled, and only a frame
 * later is the card looked up.
 */
#include "features/placement/prop_select_widget.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/placement/prop_select_slot.h"
#include "foundation/go_action.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_outdoor_ready.h"

COMPONENT(PropSelectWidget, CatalogueStrip, (), (ChangeTab, ChangeTabIndex, OnClickFactoryFunction))

// ---- opening and closing

void PropSelectWidget::OnUpdateView() {
    // The choice is loaded first, because the chooser and the list both work from it.
    choice = CatalogueChoice::Remembered();
    chooser->Attach(choice, [self = Ptr(this)] { self->ResetView(); });
    FetchDataToGrids();
    RefreshAfterResponses();
}

// If the player stops placing early, the catalogue opens before the server has reported what is left in storage. This
// refreshes the list after that report.
void PropSelectWidget::RefreshAfterResponses() {
    auto& network = NetworkManager::Instance();
    if (!network.Client(TSocketType::TS).IsAwaitingResponse()) return;
    // The responses may arrive when the catalogue is no longer expanded, in which case the list is
    // left alone. The scroll position is saved before the cards are replaced.
    auto refresh = GOAction<>::New(object)->OnLive([SELF] {
        if (!IsExpanded()) return;
        SaveScrollPosition();
        FetchDataToGrids();
    });
    network.RunAfterResponses(refresh->ToAction());
}

// The hint is worked out again in each frame, so whatever opens the chooser or empties the list
// doesn't have to update it.
void PropSelectWidget::OnFrame() {
    CatalogueStrip::OnFrame();
    hint->SetActive(!uiGrid->Items().empty() && !chooser->IsOpen()); // otherwise the hint would show behind the chooser
}

void PropSelectWidget::OnBeginShrink() {
    RefreshHud();
    expandView->SetActive(false);
    CatalogueStrip::OnBeginShrink();
}

void PropSelectWidget::OnClickClose() { UIManager::Instance().ChangeToBasicState(); } // doesn't call the base function

void PropSelectWidget::OnNavigateBack() { // doesn't call the base function, because an open panel closes first
    // One press deals with one layer: if both the panel and the chooser are open, the first press
    // closes the panel and the second goes to the chooser.
    if (expandView->ActiveSelf())
        expandView->SetActive(false);
    else if (chooser->IsOpen())
        chooser->OnClickTooltipEmpty();
    else
        OnClickClose();
}

// ---- tabs

void PropSelectWidget::ChangeTab() {
    // An arrow from PointAt would otherwise go on pointing after its card's tab has been left. In
    // tutorial mode, the arrow stays.
    if (!UIManager::Instance().IsTutorialMode()) WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
    ChangeTabIndex(tabs->Current());
}

// The caller doesn't have to select the tab's button: ResetView leads to UpdateTabs, which does.
void PropSelectWidget::ChangeTabIndex(int tab) {
    RefreshHud();
    choice.currentTabIndex = CatalogueTab(tab);
    ResetView();
}

void PropSelectWidget::RefreshHud() const { HUDChanges->all = true; }

void PropSelectWidget::UpdateTabs() {
    // The buttons must be in the order of CatalogueTab's values. Hidden buttons are counted too,
    // so the third child stands for CatalogueTab(2) even if the second is hidden.
    for (int index = 0; auto& button : tabs->object->Children()) {
        button->SetActive(CatalogueChoice::IsTabShown(CatalogueTab(index)));
        tabs->SetBadge(index, CatalogueChoice::CountNewItems(CatalogueTab(index)));
        ++index;
    }
    tabs->Select(int(choice.currentTabIndex));
    tabs->Get<GridLayout>()->Reposition();
}

// FetchDataToGrids calls this after UpdateTabs, so the badges are counted before the timestamps
// move.
void PropSelectWidget::MarkTabAsSeen() const {
    auto local = DataManager::Instance().Local;
    if (choice.currentTabIndex == CatalogueTab::FarmTree)
        local->Set(PlayerLocalData::Key::Timestamp_Tree, ServerClock->Now());
    if (choice.currentTabIndex != CatalogueTab::Deco) return;
    local->Set(PlayerLocalData::Key::Timestamp_FieldDeco, ServerClock->Now());
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::TOWN_FIELDPROP_CHANGED);
}

void PropSelectWidget::OnClickFactoryFunction() {
    UIManager::Instance().ChangeToGUIView("Factory Function Widget", GUIViewOption::Default);
}

// ---- the list

void PropSelectWidget::ResetView() {
    UIManager::Instance().SetPanelOffset(0, 0);
    FetchDataToGrids();
}

static const char* EmptyTextOf(CatalogueTab tab) {
    return tab == CatalogueTab::Deco ? "Empty_Artifact" : "Empty_Facility";
}

void PropSelectWidget::FetchDataToGrids() {
    const auto tab = choice.currentTabIndex;
    const auto entries = choice.Entries();
    std::vector<Ref<IReuseCellData>> cards;
    // The index passed is the number of cards made so far, so it equals the card's position: 0 for
    // the first entry.
    for (auto& entry : entries)
        cards.push_back(New<PropCellData>(int(cards.size()), entry, tab == CatalogueTab::Moving));
    ShowCards(cards);

    UpdateTabs();
    chooser->UpdateCategorySelect();
    factorySkill->SetActive(tab == CatalogueTab::Factory &&
                            BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FactorySkillOpen) > 0 &&
                            BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::FactoryFunction));
    empty->SetActive(entries.empty());
    empty->text = StringUtil::GetUIString(EmptyTextOf(tab));
    // Remembering at each refresh means that closing the catalogue needs no saving step of its
    // own.
    choice.Remember();
    MarkTabAsSeen();
}

Ptr<SceneObject> PropSelectWidget::FindSlot(int32_t refId) const {
    // Cells are reused, so an inactive one is skipped even if it still holds this entry. Don't
    // pass -1, which cards without an entry return.
    for (auto& cell : uiGrid->ViewCells())
        if (cell->object->ActiveSelf() && As<PropSelectSlot>(cell)->GetRefId() == refId) return cell->object;
    return nullptr;
}

// ---- opening the catalogue at a tab or an item

void PropSelectWidget::OpenAt(CatalogueTab tab) {
    // Only the tab is set, so the other fields get their defaults. This must come before
    // ChangeState, or the catalogue could open with the old choice.
    CatalogueChoice{.currentTabIndex = tab}.Remember();
    UIManager::Instance().SetPanelOffset(0, 0);
    UIManager::Instance().ChangeState(New<UIStatePlaceOutdoorReady>());
}

void PropSelectWidget::ShowArrowOnShopMenu(CatalogueTab tab, int32_t itemRef) {
    OpenAt(tab);
    if (auto catalogue = WidgetManager::Instance().Get<PropSelectWidget>())
        catalogue->StartRoutine(catalogue->PointAt(itemRef));
}

bool PropSelectWidget::ScrollToCard(int32_t refId) {
    constexpr int CardsBefore = 2;
    auto& items = uiGrid->Items();
    auto wanted = std::ranges::find(items, refId, [](auto& item) { return As<PropCellData>(item)->Data->refId; });
    if (wanted == items.end()) return false;
    // Leaves two cards in front of the wanted one where possible: index 5 scrolls to 3, while
    // index 1 would give -1 and is raised to 0.
    uiGrid->SetPosition(std::max(0, int(wanted - items.begin()) - CardsBefore));
    return true;
}

Routine PropSelectWidget::PointAt(int32_t itemRef) {
    constexpr float Seconds = 3, BesideThePicture = 62;
    constexpr int FromTheLeft = 90, FromTheRight = -90; // an arrow from above would cover the tabs' names
    while (State() != Expanded) YIELD();
    if (!ScrollToCard(itemRef)) co_return;
    YIELD();
    // FindSlot sees only the cells in view, hence the wait of one frame after scrolling. A card at
    // x = 200 gets the arrow from the left, one at x = -200 from the right.
    if (auto slot = FindSlot(itemRef))
        WidgetManager::Instance()
            .Show<ArrowWidget>(ArrowWidget::OnWidget)
            ->SetTarget(slot)
            ->SetDestroyAfter(Seconds)
            ->RotateTo(GUIUtil::UIWorldToUIScreenPoint(slot->WorldPosition()).x > 0 ? FromTheLeft : FromTheRight)
            ->SetDistance(BesideThePicture);
}
