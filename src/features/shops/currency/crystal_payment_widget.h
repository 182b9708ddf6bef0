#pragma once
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;
class StorageStuffData;

// Sells the player what is missing for something, for crystals. WidgetManager::CrystalPayment shows it. At most one of
// its two handlers runs, once: okHandler when all that was missing is in the stores.
class CrystalPaymentWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "CrystalPayment Widget";
    bool skipBuyMaterial = false; // the opener buys
    bool showFLEAMarket = false;  // offers to look for other players' seeds
    int overrideCrystalCost = 0;  // instead of the goods' own price; 0: none
    Action<> okHandler, cancelHandler;
    void SetNeedGoods(List<Ref<Orvo::MaterialItem>> needItems); // how many it takes in all; may be absent

    void OnOkClick();
    void OnClickClose() override; // cancels
    void ClickAdPaper();

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    using Materials = List<Ref<Orvo::MaterialItem>>;
    struct Lack { // in one store
        Materials goods = New<Materials>();
        int crystals = 0;
    };
    TItems CountLacks(); // gives the goods that are short, each with the count that it takes
    int TotalCrystalsToPay() const;
    void Buy(const Lack& lack, Ref<StorageStuffData> store, Ref<NetMessageContext> (*send)(Materials, int));
    void OnBought();
    void Proceed();

    Child<TItemGrid> grid{"Child/Goods"};
    Child<GridLayout> buttons{"Child/Buttons"};
    Child<PriceView> crystalButton{"Child/Buttons/Count"};
    Child<SceneObject> adPaperButton{"Child/Buttons/Purchase"};
    Materials needGoods;
    Lack lackItem; // of the barn
    Lack lackSeed; // of the silo
};
