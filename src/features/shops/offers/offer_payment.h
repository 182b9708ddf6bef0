// Shows the prices of offers and lets the player pay. Some offers cost in-game currency or tickets, and others are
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
Ref<Orvo::SaleItem> Find(Blueprint::SaleItemCategory category, int id); // null: there is no such offer
bool IsSoldByPlatform(const Orvo::SaleItem& offer);
TItem PriceOf(const Orvo::SaleItem& offer); // the in-game price; empty if the platform's store sells the offer

void ShowPrice(Ptr<PriceView> view, Ref<Orvo::SaleItem> offer); // null: shows no price
void ShowPaid(Ptr<PriceView> view);
// Makes a CrystalButton ask for confirmation only if it spends crystals. Call this after its price changes.
void UpdatePriceButton(Ptr<PriceView> button);
// Shows the price of a package that can be bought a limited number of times. `button` is a CrystalButton. It is
// disabled if none is left, or if `offer` is null.
void ShowPriceOfPackage(Ptr<PriceView> button, Ref<Orvo::SaleItem> offer, bool isAvailable);

struct PackageOffer {
    Ref<Orvo::SaleItem> offer; // null: the package isn't sold
    bool isAvailable;          // the player can buy it, or buy it again
};
// Shows the only package of an event: what is in it, how many times the player has bought it, and its price.
PackageOffer ShowSinglePackage(
    const SpecialItemEventData& event, Ptr<TItemGrid> goods, Ptr<TextLabel> bought, Ptr<PriceView> button);

// For an offer that costs in-game currency: calls `buy` if the player has enough. Otherwise, opens the shop that sells
// this currency; there is none for tickets.
// For an offer that the platform's store sells: starts the purchase, unless another one is running. If payments are
// disabled for the player, shows an alert at `button`.
void Pay(Ref<Orvo::SaleItem> offer, Ptr<SceneObject> button, Action<> buy);
}
