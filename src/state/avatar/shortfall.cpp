/*
 * Works out which goods the player lacks and what they cost in crystals. Shortfall::Of compares
 * the stores with the needed counts once; the list and the price are then derived from that
 * result, so they don't follow later changes in the stores.
 */
#include "state/avatar/shortfall.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/skip_prices.h"

static int CrystalsToBuy(const Orvo::MaterialItem& lack) {
    return DataHelper::CalcCrystalOnItemPrice(lack.ItemRef, lack.Count);
}

Shortfall Shortfall::Of(Materials needed) {
    Shortfall shortfall;
    for (auto& material : needed) {
        if (!material) continue;
        auto lack = New<Orvo::MaterialItem>();
        lack->ItemRef = material->ItemRef;
        lack->Count = int16_t(material->Count - DataManager::Instance().MyAvatar->GetStuffCount(material->ItemRef));
        // Needing 5 with 3 in store records 2; needing 5 with 8 in store gives -3, which is
        // dropped.
        if (lack->Count > 0) shortfall.missing.push_back(lack);
    }
    return shortfall;
}

Shortfall::Materials Shortfall::BuyableMaterials() const {
    auto goods = New<Materials>();
    for (auto& lack : missing)
        if (CrystalsToBuy(*lack) > 0) goods.push_back(lack);
    return goods;
}

int Shortfall::CrystalPrice() const {
    int crystals = 0;
    for (auto& lack : missing) crystals += CrystalsToBuy(*lack);
    return crystals;
}
