#pragma once
#include "protocol/names.h"

// What the player lacks of some goods, and what crystals buy of it.
//   auto lack = Shortfall::Of(MaterialsOf(*row));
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

// What a row of the tables takes: those of its three materials that it has.
template<class Row> Shortfall::Materials MaterialsOf(const Row& row) {
    auto materials = New<Shortfall::Materials>();
    for (auto& material : {row.Material1, row.Material2, row.Material3})
        if (material && material->ItemRef != 0) materials.push_back(material);
    return materials;
}
