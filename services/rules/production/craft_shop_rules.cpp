// The craft shop: its building, its designs, and what is made from them. Crafting uses up the design, too.
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
// A town has at most one craft shop, so requests need no number for it. Rules that call this first
// can then use MyTown().CraftShop without another check.
static CraftShop& MyCraftShop() { return *Need(MyTown().CraftShop, CraftShopResult::CraftShopNotExsist); }

RULE(CraftShopAdd) {
    auto row = Need(Row<Blueprint::CraftShop>(req.CraftShopRef), CraftShopResult::BadCraftShopRef);
    Need(!MyTown().CraftShop, CraftShopResult::BadBuildingState);
    NeedLevel(row->LevLimit);
    Pay(Heart, row->PriceHeart);
    auto shop = MyTown().CraftShop = Make<CraftShop>(row->ID);
    Place(*shop, req);
    BeginToBuild(*shop, row->BuildTime);
    TellTown(From<CraftShopChangeAdd>(shop));
}

RULE(CraftShopMove) {
    Place(MyCraftShop(), req);
    TellTown(From<CraftShopChangeMove>(MyTown().CraftShop));
}

RULE(CraftShopComplete) {
    Complete(MyCraftShop());
    TellTown(From<CraftShopChangeState>(MyTown().CraftShop));
}

RULE(CraftShopCompleteNow) {
    CompleteNow(MyCraftShop(), req.CostCrystalSum);
    TellTown(From<CraftShopChangeState>(MyTown().CraftShop));
}

// ---- designs

static Ref<Blueprint::CraftDesign> DesignOfOpenShop(int designRef) {
    // A shop that is still being built neither sells designs nor makes anything, since both rules
    // get their design from here.
    Need(MyCraftShop().State == CraftShopState::Normal, CraftShopResult::BadBuildingState);
    return Need(Row<Blueprint::CraftDesign>(designRef), CraftShopResult::BadCraftDesignRef);
}

RULE(CraftShopDesignBuy) {
    auto design = DesignOfOpenShop(req.CraftDesignRef);
    // The prices add up and aren't alternatives: a design with 500 coins and 2 hearts costs both.
    if (design->CraftDesignCoin) Pay(Coin, design->CraftDesignCoin);
    if (design->CraftDesignCrystal) Pay(Crystal, design->CraftDesignCrystal);
    if (design->CraftDesignHeart) Pay(Heart, design->CraftDesignHeart);
    // A design that was bought is kept as a ticket under the design's own ID. CraftShopItemBuy
    // spends that ticket, so each item needs a new design.
    Gain(Stock::Ticket, design->ID, 1);
}

static void SpendFromCabinet(const MaterialItem& clothes) {
    auto cabinet = Me().ClothCabinetItemList;
    auto held = Find(cabinet, &ClothCabinetItem::EquipmentRef, clothes.ItemRef);
    Need(held && held->ItemCount >= clothes.Count, CraftShopResult::UnderflowMaterial);
    held->ItemCount -= clothes.Count;
    if (held->ItemCount == 0) Remove(cabinet, held);
    // The entry may just have left the cabinet, but `held` still refers to it. With 3 held and 3
    // needed, the message says 0 left and a change of -3.
    Tell(Make<ClothCabinetChangeItemCount>(clothes.ItemRef, held->ItemCount, -clothes.Count));
}

// The result decides both where the product goes and where its materials come from. An unknown
// type is refused here, before CraftShopItemBuy spends anything.
static Stock StockOfDesign(const Blueprint::CraftDesign& design) {
    switch (design.Type) {
    case Blueprint::CraftDesignType::Artifact: return Stock::Artifact;
    case Blueprint::CraftDesignType::Furniture: return Stock::Furniture;
    case Blueprint::CraftDesignType::Equipment: return Stock::Equipment;
    default: throw Refusal{{Name(CraftShopResult::BadCraftDesignType)}};
    }
}

RULE(CraftShopItemBuy) {
    auto design = DesignOfOpenShop(req.CraftDesignRef);
    Stock stock = StockOfDesign(*design);
    Spend(Stock::Ticket, design->ID, 1);
    Pay(Coin, design->CostCoin);
    for (auto& material : {design->Material1, design->Material2}) {
        // Equipment is made from clothes in the cabinet, and other products from things in the
        // same stock as the product. An empty material slot goes to the other branch even for
        // equipment, because SpendFromCabinet needs a material.
        if (material && stock == Stock::Equipment)
            SpendFromCabinet(*material);
        else
            Spend(material, stock);
    }
    Gain(stock, design->Product, 1);
}
}
