// The beauty shop as a building. New players find it closed, and can open it later. The rules for new looks are in
// outfit_rules.cpp.
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
static Ref<BeautyShop> MyBeautyShop() { return Need(MyTown().BeautyShop, BeautyShopResult::BadBeautyShop); }

ON(NewPlayer) {
    for (auto& preset : Presets(Blueprint::PresetType::BeautyShop))
        MyTown().BeautyShop =
            Make<BeautyShop>(preset->ID, MainTownRef, preset->Pos, preset->Dirction, BeautyShopState::Normal);
}

ON(GrownPlayer) {
    if (auto best = HighestRowForLevel<Blueprint::BeautyShop>()) MyBeautyShop()->BeautyShopRef = best->ID;
}

RULE(BeautyShopUpgrade) {
    auto shop = MyBeautyShop();
    Need(shop->State == BeautyShopState::Normal, BeautyShopResult::BadBuildingState);
    auto grade = int8_t(Row<Blueprint::BeautyShop>(shop->BeautyShopRef)->Grade + 1);
    auto next = Need(RowWith(&Blueprint::BeautyShop::Grade, grade), BeautyShopResult::BadBeautyShopGrade);
    NeedLevel(next->LevLimit);
    shop->BeautyShopRef = next->ID;
    shop->State = BeautyShopState::WaitForBuild;
    shop->BuildAt = JustNow(); // its rows have no building time, so it only waits for a tap
    TellTown(From<BeautyShopChangeState>(shop));
}

RULE(BeautyShopComplete) {
    auto shop = MyBeautyShop();
    Complete(*shop);
    TellTown(From<BeautyShopChangeState>(shop));
}

RULE(BeautyShopMove) {
    auto shop = MyBeautyShop();
    Place(*shop, req);
    TellTown(From<BeautyShopChangeMove>(shop));
}
}
