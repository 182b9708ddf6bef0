/*
 * Fills one cell of the store's grid of pieces and passes its taps to the store. Show derives from
 * the owned and needed counts which of the gauge, the exchange button and the stored count is
 * visible.
 */
#include "features/shops/prop_store/prop_store_slot.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/shops/prop_store/prop_store_widget.h"
#include "protocol/shop.h"

COMPONENT(PropStoreSlot, Component, (), (OnClickSlot, OnClickExchange))

void PropStoreSlot::Show(Ref<Blueprint::ThemeShopExchange> offer, int place, bool isSelected) {
    exchange = offer;
    index = place;
    TItem piece = ThemeStore::ItemOf(offer->Type, offer->ItemID, offer->ItemQty);
    int owned = piece.OwnedCount(), needed = offer->ItemQty;
    // A piece is complete as soon as enough are owned: 3 of 4 shows the gauge, 4 of 4 the exchange
    // button instead.
    bool isPiece = offer->RewardItemID != 0 && piece.type != TItemType::Ticket, isComplete = isPiece && owned >= needed;
    // For a piece, this counts the finished things the player has, not the pieces.
    int whole = isPiece ? ThemeStore::ItemOf(offer->Type, offer->RewardItemID).OwnedCount() : owned;
    piece.count = 0; // the gauge shows the count
    item->SetItem(piece);
    focus->SetActive(isSelected);
    gauge->SetActive(isPiece && !isComplete);
    // Owning 1 of 4 fills a quarter. More than needed stays at 1, and a need of 0 avoids a
    // division by zero.
    gauge->value = needed > 0 ? std::min(1.f, float(owned) / float(needed)) : 0;
    rate->text = ToNumberString(owned) + "/" + ToNumberString(needed);
    exchangeButton->SetActive(isComplete);
    storage->SetActive(!isComplete && whole > 0);
    stored->text = ToNumberString(whole);
}

int32_t PropStoreSlot::ItemRefId() const { return exchange->ItemID; }

void PropStoreSlot::OnClickSlot() { object->GetInParents<PropStoreWidget>()->OnClickStoreItemSlot(index); }

void PropStoreSlot::OnClickExchange() {
    object->GetInParents<PropStoreWidget>()->OnClickExchange(exchange->ID, object);
}
