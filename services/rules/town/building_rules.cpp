// The stores and the laboratory as buildings. The house is in house_rules.cpp; shops are in looks/ and production/.
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/quest.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
using Blueprint::Direction;

RULE(WareHouseMove) {
    // A town can have several stores, so the request names one by its number, which is looked up
    // among the player's own.
    auto store =
        Need(Find(MyTown().WareHouseList, &WareHouse::WareHouseNo, req.WareHouseNo), WareHouseResult::BadWareHouseNo);
    Place(*store, req);
    TellTown(From<WareHouseChangeMove>(store));
}

// ---- the laboratory

static Laboratory& MyLaboratory() { return *Need(MyTown().Laboratory, LaboratoryResult::LaboratoryNotExsist); }

RULE(LaboratoryAdd) {
    auto row = Need(Row<Blueprint::Laboratory>(req.LaboratoryRef), LaboratoryResult::BadLaboratoryRef);
    // A town has one laboratory at most, so the other rules need no number to find it.
    Need(!MyTown().Laboratory, LaboratoryResult::BadBuildingState);
    NeedLevel(row->LevLimit);
    Pay(Coin, row->Price);
    auto laboratory = MyTown().Laboratory = Make<Laboratory>(row->ID);
    Place(*laboratory, req);
    // Construction starts after the price is paid and the place is set. The change is reported
    // last, with the state that results.
    BeginToBuild(*laboratory, row->BuildTime);
    TellTown(From<LaboratoryChangeAdd>(laboratory));
}

RULE(LaboratoryMove) {
    Place(MyLaboratory(), req);
    // The laboratory exists here, because MyLaboratory has refused otherwise.
    TellTown(From<LaboratoryChangeMove>(MyTown().Laboratory));
}

RULE(LaboratoryComplete) {
    Complete(MyLaboratory());
    TellTown(From<LaboratoryChangeState>(MyTown().Laboratory));
}

RULE(LaboratoryCompleteNow) {
    CompleteNow(MyLaboratory(), req.CostCrystalSum);
    TellTown(From<LaboratoryChangeState>(MyTown().Laboratory));
}

// ---- a grown town

template<class R, class Building> static void BuildBest(Ref<Building>& building, LandAllocator& land) {
    // Without a row for the player's level the building stays as it was. Otherwise it stands
    // finished at once, with no price and no building time. The state is taken from the member's
    // own type, so the template fits buildings with different state enums.
    if (auto row = HighestRowForLevel<R>())
        building = Make<Building>(row->ID, MainTownRef, land.Take(row->Area, District::HighStreet), Direction::South,
            decltype(building->State)::Normal, Now());
}

ON(GrownPlayer) {
    auto& town = MyTown();
    // Both buildings take their lots from the same allocator, the laboratory first.
    BuildBest<Blueprint::Laboratory>(town.Laboratory, event.land);
    BuildBest<Blueprint::CraftShop>(town.CraftShop, event.land);
}
}
