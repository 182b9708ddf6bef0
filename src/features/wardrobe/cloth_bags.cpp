/*
 * Answers questions about the player's bags from MyAvatar and the Blueprint tables, and draws a
 * bag's usage, the offer of a larger bag and single cells. The functions of ClothBags keep no
 * results, so calling them again after a response gives the new state. In ClothBagView, Show sets
 * the type, OnClickExpand remembers the offered size, and OnClickExpandConfirm requests it only if
 * it is still the next one.
 */
#include "features/wardrobe/cloth_bags.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"
#include <array>

COMPONENT(ClothBagView, Component, (onAnswer), (OnClickExpand, OnClickCloseExpand, OnClickExpandConfirm))
COMPONENT(ClothSlot, Component, (), (ShowTooltip, HideTooltip))

namespace ClothBags {
// In the order of the tabs. The wardrobe's tutorial relies on HeadAcc being at index 1.
static constexpr std::array Types{Type::Body, Type::HeadAcc, Type::BodyAcc};

// A tab outside 0 to 2 throws std::out_of_range. That includes negative ones, which become huge as
// size_t.
Type TypeOfTab(int tab) { return Types.at(size_t(tab)); }

Blueprint::Socket SocketOf(Type type) {
    using enum Blueprint::Socket;
    return type == Type::Body ? Body : type == Type::HeadAcc ? HeadAcc : BodyAcc;
}

static Ref<Orvo::ClothBag> BagOf(Type type) { // an empty record if the player has no such bag
    return OrNew(FindBy(DataManager::Instance().MyAvatar->ClothBagList, &Orvo::ClothBag::ClothBagType, type));
}

// If the bag or its row is missing, this reads the Capacity of an empty record instead of
// following a null reference.
static int CapacityOf(Type type) { return OrNew(Row<Blueprint::ClothBag>(BagOf(type)->ClothBagRef))->Capacity; }

TItems ItemsIn(Type type) {
    TItems items;
    for (auto& item : OrEmpty(BagOf(type)->ItemList))
        items.Add({TItemType::Equipment, item->EquipmentRef, item->ItemCount});
    return items;
}

// Counts copies, not kinds: two of one hat and one of another take up 3 slots.
static int PiecesIn(Type type) {
    int pieces = 0;
    for (auto& item : ItemsIn(type)) pieces += item.count;
    return pieces;
}

bool IsFull(Type type) { return PiecesIn(type) >= CapacityOf(type); }

Ref<Blueprint::ClothBag> FindNextClothBag(Type type) {
    // Only an exact match counts: after a capacity of 8, a row with 9 is found, but if the table
    // went on with 10, the result would be null.
    int wanted = CapacityOf(type) + 1;
    return FindRow<Blueprint::ClothBag>([=](auto& row) { return row.Type == type && row.Capacity == wanted; });
}

bool IsWorn(int32_t equipmentRef) { return DataManager::Instance().MyAvatar->Appearence->IsEquipped(equipmentRef); }
}

// ---- how full a bag is

void ClothBagView::Show(ClothBags::Type type) {
    constexpr uint32_t Plain = 0x5A3A1E, Lacking = 0xE0341F;
    selectType = type;
    auto next = ClothBags::FindNextClothBag(type);
    bool canGrow = bool(next);
    expandButton->SetActive(canGrow);
    // Closes the offer of a larger bag only if it no longer applies, because late responses also update the view.
    if (offered != next) expandView->SetActive(false);
    usage->text = Format("{0}/{1}", ClothBags::PiecesIn(type), ClothBags::CapacityOf(type));
    // A full bag that can't grow any more keeps the plain color, since the player can do nothing
    // about it here.
    usage->color = Color::Of(canGrow && ClothBags::IsFull(type) ? Lacking : Plain);
}

void ClothBagView::OnClickExpand() {
    // Must not be null, as its capacity and price are read below. Show hides the button when there
    // is no larger size.
    offered = ClothBags::FindNextClothBag(selectType);
    expandView->SetActive(true);
    before->text = ToNumberString(ClothBags::CapacityOf(selectType));
    after->text = ToNumberString(offered->Capacity);
    cost->Set(TItem::Crystals(offered->CostCrystal));
}

void ClothBagView::OnClickExpandConfirm() {
    OnClickCloseExpand();
    // Looks up the size again, because the bag may have grown since the offer was opened. The
    // player would then have agreed to a different size and price, so nothing is requested.
    auto next = ClothBags::FindNextClothBag(selectType);
    if (next != offered) return;
    if (!cost->CanPay()) return Screens::ShowDiamondShopWidget();
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock())
        NetworkHelper::SendClothBagCapacityExpand(next->ID, next->Type)->Unlock(requests)->Then(object, onAnswer);
}

// ---- a cell

void ClothSlot::Show(TItem shown, bool isWorn, bool isNew) {
    item = shown;
    iconTexture->SetActive(item.count > 0);
    // An empty cell keeps its previous texture, which stays hidden.
    if (item.count > 0) iconTexture->texture = item.Icon();
    itemCount->text = item.count > 1 ? ToNumberString(item.count) : "";
    check->SetActive(isWorn);
    newMark->SetActive(isNew);
}

void ClothSlot::ShowTooltip() {
    if (item.count > 0)
        WidgetManager::Instance().Show<TooltipCollection>()->UpdateView(object, item.Name(), /*isCollected=*/true);
}

void ClothSlot::HideTooltip() { WidgetManager::Instance().Hide(TooltipCollection::Id); }
