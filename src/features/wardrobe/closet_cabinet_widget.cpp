/*
 * Lists the clothes of one type on two sides, closet and bag, and moves a piece when it is dropped
 * on the other side. During a drag, the dragged object calls the ShowPossible and HidePossible
 * methods by name, which store the previewed ID and rebuild both lists. The drop arrives at
 * DragEnd of the cell where the drag began, which clears the preview and calls OnClickBagItem or
 * OnClickCabinetItem. These don't change the player's data themselves: they send a request under
 * the shared lock, and ResetLayout runs after the response.
 */
#include "features/wardrobe/closet_cabinet_widget.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/new_clothes.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

// The four ShowPossible and HidePossible methods and DragEnd are also named as strings in
// cloth_drags.cpp, so a new name has to be entered there too.
COMPONENT(ClosetCabinetWidget, PopupBaseType1, (),
    (ResetLayout, OnTabChanged, ShowPossibleCabinet, ShowPossibleClothBag, HidePossibleCabinet, HidePossibleClothBag))
COMPONENT(AvatarClothSlot, ClothSlot, (), (DragEnd))
COMPONENT(AvatarCabinetSlot, ClothSlot, (), (DragEnd, OnPressItemSlot, OnReleaseItemSlot))

static TItems ClothesInCabinet(ClothBags::Type type) {
    // The closet keeps all types in one list, so the socket in each piece's table row decides
    // whether it belongs to the tab. A piece without a row is left out.
    TItems items;
    for (auto& item : DataManager::Instance().MyAvatar->ClothCabinetItemList)
        if (auto row = Row<Blueprint::Equipment>(item->EquipmentRef); row && row->Socket == ClothBags::SocketOf(type))
            items.Add({TItemType::Equipment, item->EquipmentRef, item->ItemCount});
    return items;
}

// Returns the cells of one list: its clothes, including the piece being dragged over it, and then empty cells to drop
// on.
static TItems CellsOfSide(TItems items, int32_t possible) {
    constexpr size_t Columns = 4, OnOnePage = 12;
    // The result is at least one page of full rows, with more cells than clothes: 11 kinds give
    // (11 / 4 + 1) * 4 = 12 cells, and 12 kinds give 16. The spare cell means that resize can't
    // cut off a previewed piece: 15 kinds and the preview just fill 16 cells.
    size_t cells = std::max(OnOnePage, (items.size() / Columns + 1) * Columns);
    // This has to happen before resize adds the empty cells. Their ID is 0, so a search for 0,
    // which means no preview, would find one of them and raise its count.
    if (auto same = std::ranges::find(items, possible, &TItem::itemRef); same != items.end())
        ++same->count;
    else if (possible != 0)
        items.push_back({TItemType::Equipment, possible, 1});
    items.resize(cells);
    return items;
}

// Works for both lists, because it looks up the cell's components by their base classes. An empty
// cell gets the ID 0 and can't be dragged.
static void ShowDraggableCloth(Ptr<SceneObject> cell, TItem item, bool isWorn, bool isNew) {
    cell->Get<ClothSlot>()->Show(item, isWorn, isNew);
    auto drag = cell->Get<DragDropClothSlot>();
    drag->SetThingID(item.itemRef);
    drag->SetEnabled(item.count > 0);
}

// One copy of a worn piece has to stay in the bag: with a count of 2 it may be moved, with a count
// of 1 it may not. A piece that isn't worn can leave with its last copy.
static bool MayLeaveTheBag(TItem item) { return item.count > 1 || !ClothBags::IsWorn(item.itemRef); }

// During a drag this has no effect, because OnTabChanged selects the previous tab again.
void ClosetCabinetWidget::ChangeTab(int tab) {
    tabs->Select(tab);
    OnTabChanged();
}

// While a piece is dragged, the tab can't be changed, because the piece belongs to the current one.
void ClosetCabinetWidget::OnTabChanged() {
    if (UIManager::Instance().IsItemDragging()) return tabs->Select(curTabIndex);
    // Must be set before ResetLayout, which gets its type from curTabIndex through BagType().
    curTabIndex = tabs->Current();
    ResetLayout();
    cabinetList->ScrollToStart();
    bagList->ScrollToStart();
}

void ClosetCabinetWidget::ResetLayout() {
    auto type = BagType();
    TItems carried = ClothBags::ItemsIn(type);
    // CellsOfSide works on a copy, so the preview and the empty cells don't influence
    // arrowToCabinet, which is decided by the clothes really carried.
    bagList->Fill(CellsOfSide(carried, possibleInBag), [](Ptr<SceneObject> cell, TItem item) {
        ShowDraggableCloth(cell, item, ClothBags::IsWorn(item.itemRef), /*isNew=*/false);
    });
    cabinetList->Fill(CellsOfSide(ClothesInCabinet(type), possibleInCabinet), [=](Ptr<SceneObject> cell, TItem item) {
        ShowDraggableCloth(cell, item, /*isWorn=*/false, NewClothes::IsNew(type, item.itemRef));
    });
    bag->Show(type);
    // An arrow is gray while nothing can be moved in its direction: to the closet if no piece may
    // leave the bag, to the bag if that is full.
    arrowToCabinet->gray = std::ranges::any_of(carried, MayLeaveTheBag) ? 0 : 1;
    arrowToBag->gray = ClothBags::IsFull(type) ? 1 : 0;
    for (int tab : {0, 1, 2}) tabs->SetBadge(tab, NewClothes::CountNew(ClothBags::TypeOfTab(tab)));
}

void ClosetCabinetWidget::OnClickClose() {
    // The cell where the drag began still looks for this screen in DragEnd, so the screen stays
    // open until the drag is over.
    if (UIManager::Instance().IsItemDragging()) return;
    NewClothes::ResetNewIcon();
    PopupBaseType1::OnClickClose();
}

Ptr<SceneObject> ClosetCabinetWidget::FindClosetSlot(int32_t equipmentRef) const {
    // A piece that is only previewed is found too, and the ID 0 finds the first empty cell.
    for (size_t i = 0; i < cabinetList->Count(); ++i)
        if (cabinetList->Cell(i)->Get<ClothSlot>()->ItemRef() == equipmentRef) return cabinetList->Cell(i);
    return nullptr;
}

bool ClosetCabinetWidget::IsExistClothBag(int32_t equipmentRef) const {
    return DataManager::Instance().MyAvatar->GetEquipmentCountInClothBag(equipmentRef) > 0;
}

// ---- moving
// A late response to an earlier drop can move a piece to the other side while the player is dragging it. Until that
// response arrives, nothing else can be moved, and no position is shown for the dragged piece.

static bool IsInCabinet(int32_t equipmentRef) {
    return DataManager::Instance().MyAvatar->GetEquipmentCountInClothCabinet(equipmentRef) > 0;
}

// Each update of a dragged piece ends up here, so the lists are rebuilt only if the ID has
// changed. The new ID is stored first, because ResetLayout reads it.
void ClosetCabinetWidget::SetDropPreview(int32_t& side, int32_t equipmentRef) {
    if (std::exchange(side, equipmentRef) != equipmentRef) ResetLayout();
}

void ClosetCabinetWidget::ShowPossibleCabinet(int64_t equipmentRef) {
    const bool mayCome = !requests->IsLocked() && IsExistClothBag(int32_t(equipmentRef));
    // Passes 0 instead of returning, so that a preview shown earlier disappears when the move is
    // no longer possible.
    SetDropPreview(possibleInCabinet, mayCome ? int32_t(equipmentRef) : 0);
}

void ClosetCabinetWidget::ShowPossibleClothBag(int64_t equipmentRef) {
    const bool mayCome = !requests->IsLocked() && IsInCabinet(int32_t(equipmentRef)) && !ClothBags::IsFull(BagType());
    SetDropPreview(possibleInBag, mayCome ? int32_t(equipmentRef) : 0);
}

void ClosetCabinetWidget::OnClickBagItem(int32_t equipmentRef) {
    int carried = DataManager::Instance().MyAvatar->GetEquipmentCountInClothBag(equipmentRef);
    if (carried == 0) return;
    // Checked before the lock, so that the player gets the message even while another request is
    // pending. A permitted move is dropped silently in that case.
    if (!MayLeaveTheBag({TItemType::Equipment, equipmentRef, carried}))
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NotMoveCloset");
    else if (requests->TryLock())
        NetworkHelper::SendClothCabinetAddItem(equipmentRef)->Unlock(requests)->Then(object, [SELF] { ResetLayout(); });
}

void ClosetCabinetWidget::OnClickCabinetItem(int32_t equipmentRef) {
    if (!IsInCabinet(equipmentRef)) return;
    // The piece counts as seen even if the bag turns out to be full and it stays in the closet.
    NewClothes::MarkAsSeen(BagType(), equipmentRef);
    if (ClothBags::IsFull(BagType()))
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NotEnoughClothBag");
    else if (requests->TryLock())
        NetworkHelper::SendClothBagAddItem(equipmentRef)->Unlock(requests)->Then(object, [SELF] { ResetLayout(); });
}

// The surface may be a cell or something inside it, so the list is searched for among its parents.
// The names are the ends of the Child paths of cabinetList and bagList. A drop on nothing is in no
// list.
static bool IsInList(Ptr<SceneObject> surface, std::string_view listName) {
    auto list = surface ? surface->GetInParents<ScrollGrid>() : nullptr;
    return list && list->object->name == listName;
}

void AvatarClothSlot::DragEnd(DragDropClothSlot::Drop drop) {
    auto screen = object->GetInParents<ClosetCabinetWidget>();
    // The preview is cleared wherever the piece was dropped. Until the response arrives, the piece
    // is therefore shown in the bag again.
    screen->HidePossibleCabinet();
    if (IsInList(drop.surface, "FG")) screen->OnClickBagItem(int32_t(drop.equipmentRef));
}

void AvatarCabinetSlot::DragEnd(DragDropClothSlot::Drop drop) {
    auto screen = object->GetInParents<ClosetCabinetWidget>();
    screen->HidePossibleClothBag();
    if (IsInList(drop.surface, "BagFrame")) screen->OnClickCabinetItem(int32_t(drop.equipmentRef));
}

void AvatarCabinetSlot::OnPressItemSlot() {
    // An empty cell has the ID 0 and nothing to describe.
    if (ItemRef() == 0) return;
    auto tooltip = WidgetManager::Instance().Show<TooltipStorageItem>();
    tooltip->UpdateView(ItemRef(), object, StorageType::Equipment, /*isShowShortCut=*/false);
}

void AvatarCabinetSlot::OnReleaseItemSlot() { WidgetManager::Instance().Hide(TooltipStorageItem::Id); }
