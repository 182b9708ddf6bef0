// What an offer costs, and paying for it. Some cost money or tickets of the game, others are bought in the store.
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
TItem PriceOf(const Orvo::SaleItem& offer); // in the game; of a store's offer none

void ShowPrice(Ptr<PriceView> view, Ref<Orvo::SaleItem> offer); // nothing for null
void ShowPaid(Ptr<PriceView> view);
// A CrystalButton whose price has changed: it is blue and asks once more only when it spends crystals.
void MatchPrice(Ptr<PriceView> button);
// For a package that can be bought a few times. `button`, a CrystalButton, is off when none is left, or for no offer.
void ShowPriceOfPackage(Ptr<PriceView> button, Ref<Orvo::SaleItem> offer, bool isLeft);

struct PackageOffer {
    Ref<Orvo::SaleItem> offer; // null: it isn't sold
    bool isLeft;               // the player may buy it, or buy it again
};
// For an event with a single package: shows what is in it, how often the player has bought it, and its price.
PackageOffer ShowSinglePackage(
    const SpecialItemEventData& event, Ptr<TItemGrid> goods, Ptr<TextLabel> bought, Ptr<PriceView> button);

// In the game: runs `buy` when the player can pay, and else leads him to the shop of that money. In the store: begins the
// purchase, unless one is under way. What can't be had is told at `button`.
void Pay(Ref<Orvo::SaleItem> offer, Ptr<SceneObject> button, Action<> buy);
}
