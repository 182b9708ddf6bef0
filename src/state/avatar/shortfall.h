#pragma once
#include "protocol/names.h"

// The goods that the player lacks, and their price in crystals.
//   auto lack = Shortfall::Of(MaterialsOf(*row));
//   if (!lack.IsNone()) SendBarnMaterialItemBuy(lack.BuyableMaterials(), lack.CrystalPrice());
class Shortfall {
public:
    using Materials = List<Ref<Orvo::MaterialItem>>;
    static Shortfall Of(Materials needed); // compares `needed` with what is in the stores now; skips null items

    bool IsNone() const { return missing.empty(); }
    Materials BuyableMaterials() const; // the missing goods that have a price, with the missing count
    int CrystalPrice() const;

private:
    Materials missing = New<Materials>();
};

// Returns the materials that a table row requires, up to three.
template<class Row> Shortfall::Materials MaterialsOf(const Row& row) {
    auto materials = New<Shortfall::Materials>();
    for (auto& material : {row.Material1, row.Material2, row.Material3})
        if (material && material->ItemRef != 0) materials.push_back(material);
    return materials;
}
