/*
 * Fills a grid with the clothes in the current tab's bag and turns a tap on a cell into a request
 * to put a piece on or take one off. The tap reaches OnClickItemSlot through the cell. The avatar
 * then shows the new look at once, and the grid is rebuilt by ResetLayout after the response. Both
 * requests use the same lock, so a tap sends nothing while another request holds it.
 */
#include "features/wardrobe/avatar_equip_widget.h"
#include "characters/players/own_look.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/items/new_clothes.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(AvatarEquipWidget, PopupBaseSlideH, (), (ResetLayout, OnTabChanged))
COMPONENT(AvatarEquipSlot, ClothSlot, (), (OnClickSlot))

void AvatarEquipWidget::OnStart() {
    if (UIManager::Instance().IsTutorialMode()) StartRoutine(TutorialTalk());
}

void AvatarEquipWidget::SetTargetID(InstanceID target) { equipTargetID = target; }

void AvatarEquipWidget::OnUpdateView() {
    title->StringID = IsForMannequin() ? "Wardrobe_Mannequin" : "Wardrobe_Title";
    OnTabChanged();
}

void AvatarEquipWidget::OnTabChanged() {
    ResetLayout();
    list->ScrollToStart();
}

void AvatarEquipWidget::ResetLayout() {
    auto type = BagType();
    TItems items = ClothBags::ItemsIn(type);
    // The first cell is for taking off clothes.
    if (type != ClothBags::Type::Body || IsForMannequin()) items.insert(items.begin(), TItem());
    list->Fill(items, [type](Ptr<SceneObject> cell, TItem item) {
        cell->Get<AvatarEquipSlot>()->Show(
            item, ClothBags::IsWorn(item.itemRef), NewClothes::IsNew(type, item.itemRef));
        // The item inserted above is recognised by its count of 0.
        cell->Find("TakeOff")->SetActive(item.count == 0);
    });
    bag->Show(type);
    for (int tab : {0, 1, 2}) tabs->SetBadge(tab, NewClothes::CountNew(ClothBags::TypeOfTab(tab)));
}

void AvatarEquipWidget::OnClickItemSlot(int32_t equipmentRef) {
    NewClothes::MarkAsSeen(BagType(), equipmentRef);
    // Rebuilds the list even if no request follows, so that the badge and the new mark are updated
    // at once.
    ResetLayout();
    if (equipmentRef != 0)
        PutOn(equipmentRef);
    else
        TakeOffEquipment();
}

void AvatarEquipWidget::PutOn(int32_t equipmentRef) {
    // Returns before the preview, or the avatar would show clothes that were never requested.
    if (!requests->TryLock()) return;
    OwnLook::PreviewWith(Row<Blueprint::Equipment>(equipmentRef));
    NetworkHelper::SendOutfitAdd(equipmentRef)->Unlock(requests)->Then(object, [SELF] { ResetLayout(); });
    OwnLook::PlayMakeOverSound();
}

void AvatarEquipWidget::TakeOffEquipment() {
    auto socket = ClothBags::SocketOf(BagType());
    auto look = OwnLook::Copy();
    // TryLock comes last, because a lock taken before one of the other reasons to return would
    // never be released.
    if (socket == Blueprint::Socket::Body || !look->Outfit.at(socket) || !requests->TryLock()) return;
    look->UnsetEquipment(socket);
    OwnLook::Preview(look);
    NetworkHelper::SendOutfitRemove(socket)->Unlock(requests)->Then(object, [SELF] { ResetLayout(); });
}

void AvatarEquipWidget::OnClickClose() {
    if (IsExpanded()) NewClothes::ResetNewIcon();
    PopupBaseSlideH::OnClickClose();
}

// Points at the first hat that the player isn't wearing.
Routine AvatarEquipWidget::TutorialTalk() {
    constexpr int HatsTab = 1;
    YIELD(WaitForSeconds(0.5f));
    tabs->Select(HatsTab);
    // The list has to hold the hats before the loop reads its cells.
    OnTabChanged();
    for (size_t i = 0; i < list->Count(); ++i) {
        int32_t hat = list->Cell(i)->Get<AvatarEquipSlot>()->ItemRef();
        // The cell for taking off clothes has the ID 0. If no other hat is left, no touch target
        // is set.
        if (hat == 0 || ClothBags::IsWorn(hat)) continue;
        CutsceneUITrigger::SetExclusiveTouchTarget(list->Cell(i), /*showArrow=*/true, /*rotate=*/0, /*holdLock=*/true);
        break;
    }
}
