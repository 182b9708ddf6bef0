#pragma once
#include "protocol/names.h"

// What the player lacks of some goods, and what crystals buy of it.
//   auto lack = Shortfall::Of({row->Material1, row->Material2});
//   if (!lack.IsNone()) SendBarnMaterialItemBuy(lack.ForSale(), lack.Crystals());
class Shortfall {
public:
    using Materials = List<Ref<Orvo::MaterialItem>>;
    static Shortfall Of(Materials needed); // as the stores are now; absent items are passed over

    bool IsNone() const { return missing.empty(); }
    Materials ForSale() const; // those that have a price, each with the count that is missing
    int Crystals() const;

private:
    Materials missing = New<Materials>();
};
