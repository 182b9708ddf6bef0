// Shows the prices of offers, and lets the player pay. Some offers cost the game's own money or tickets, and others are
// bought in the platform's store.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item.h"

class PriceView;
class SpecialItemEventData;
class TItemGrid;
class TextLabel;

namespace OfferPayment {
Ref<Orvo::SaleItem> Find(Blueprint::SaleItemCategory category, int id); // null: it isn't sold
bool IsOfStore(const Orvo::SaleItem& offer);
TItem PriceOf(const Orvo::SaleItem& offer); // in the game; empty for an offer of the store

void ShowPrice(Ptr<PriceView> view, Ref<Orvo::SaleItem> offer); // null: shows no price
void ShowPaid(Ptr<PriceView> view);
// Call it when the price of a CrystalButton has changed. The button is blue and asks for confirmation only if it spends
// crystals.
void MatchPrice(Ptr<PriceView> button);
// For a package that can be bought a limited number of times. `button` is a CrystalButton. It is disabled if none is
// left, or if `offer` is null.
void ShowPriceOfPackage(Ptr<PriceView> button, Ref<Orvo::SaleItem> offer, bool isLeft);

struct PackageOffer {
    Ref<Orvo::SaleItem> offer; // null: it isn't sold
    bool isLeft;               // the player can buy it, or buy it again
};
// For an event with a single package: shows what is in it, how often the player has bought it, and its price.
PackageOffer ShowSinglePackage(
    const SpecialItemEventData& event, Ptr<TItemGrid> goods, Ptr<TextLabel> bought, Ptr<PriceView> button);

// For an offer of the game: calls `buy` if the player can pay, and otherwise opens the shop for that money. There is no
// such shop for tickets. For an offer of the store: starts the purchase, unless one is running. If the player can't pay
// in the store at all, an alert is shown at `button`.
void Pay(Ref<Orvo::SaleItem> offer, Ptr<SceneObject> button, Action<> buy);
}
