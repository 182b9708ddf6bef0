#pragma once
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;
class StorageStuffData;

// Sells missing goods to the player for crystals. WidgetManager::CrystalPayment shows it. At most one of its two
// handlers is called, and only once. okHandler is called when the barn and the silo contain everything that was
// missing. With skipBuyMaterial, it is called as soon as the player agrees.
class CrystalPaymentWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "CrystalPayment Widget";
    bool skipBuyMaterial = false; // okHandler buys the goods, not this popup
    bool showFLEAMarket = false;  // offers to look for seeds in other players' adverts
    int overrideCrystalCost = 0;  // replaces the price of the goods unless it is 0
    Action<> okHandler, cancelHandler;
    void SetNeedGoods(List<Ref<Orvo::MaterialItem>> needItems); // the counts needed in total; can be null

    void OnOkClick();
    void OnClickClose() override; // calls cancelHandler
    void ClickAdPaper();

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    using Materials = List<Ref<Orvo::MaterialItem>>;
    struct Lack { // the goods missing from the barn or the silo, and their price
        Materials goods = New<Materials>();
        int crystals = 0;
    };
    TItems UpdateMissingGoods(); // returns the missing goods, each with the total count needed
    int TotalCrystalsToPay() const;
    void Buy(const Lack& lack, Ref<StorageStuffData> store, Ref<NetMessageContext> (*send)(Materials, int));
    void OnMissingGoodsBought();
    void CloseAndCallOk();

    Child<TItemGrid> grid{"Child/Goods"};
    Child<GridLayout> buttons{"Child/Buttons"};
    Child<PriceView> crystalButton{"Child/Buttons/Count"};
    Child<SceneObject> adPaperButton{"Child/Buttons/Purchase"};
    Materials needGoods;
    Lack lackItem; // what the barn lacks
    Lack lackSeed; // what the silo lacks
};
