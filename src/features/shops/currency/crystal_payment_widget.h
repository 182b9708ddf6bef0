#pragma once
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Sells the player what is missing for something, for crystals. WidgetManager::CrystalPayment shows it.
class CrystalPaymentWidget final : public PopupBaseType1 { // TODO the goods, their price, and buying them
public:
    static constexpr char Id[] = "CrystalPayment Widget";
    bool skipBuyMaterial = false; // the opener buys
    bool showFLEAMarket = false;  // offers to look for other players' seeds
    int overrideCrystalCost = 0;  // instead of the goods' own price; 0: none
    Action<> okHandler, cancelHandler;
    void SetNeedGoods(List<Ref<Orvo::MaterialItem>> needItems) { needGoods = needItems; }

private:
    List<Ref<Orvo::MaterialItem>> needGoods;
};
