// The barn, the silo, and everything else that a grown player has in store.
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
using Blueprint::StuffType;

// Gives the table row of the grade that the player has now. Every type other than Silo reads the
// barn's.
static Ref<Blueprint::WareHouse> CurrentStore(StuffType type) {
    return Row<Blueprint::WareHouse>(
        type == StuffType::Silo ? Me().Silo->SiloWareHouseRef : Me().Barn->BarnWareHouseRef);
}

// Players can upgrade a store even while they visit another town. They see the new building when they return home.
static void RebuildStore(Ref<Blueprint::WareHouse> grade) {
    // This is the list of the player's own town, wherever they are. Barns and silos share it, so
    // the type decides which buildings move to the new grade.
    for (auto& building : FindStored<TownBag>(MyId())->WareHouseList)
        if (Row<Blueprint::WareHouse>(building->WareHouseRef)->Type == grade->Type) {
            building->WareHouseRef = grade->ID;
            // TellTown addresses the town that the player is in now. During a visit, that town
            // would be told of a building that isn't there.
            if (TownId() == MyId()) TellTown(From<WareHouseChangeUpgrade>(building));
        }
    // The avatar has its own reference and capacity. They must change along with the building,
    // because CurrentStore reads the avatar's reference.
    if (grade->Type == StuffType::Silo) {
        Me().Silo->SiloWareHouseRef = grade->ID;
        Me().Silo->SiloCapacity = grade->Capacity;
        Tell(From<SiloChangeCapacity>(Me().Silo));
    } else {
        Me().Barn->BarnWareHouseRef = grade->ID;
        Me().Barn->BarnCapacity = grade->Capacity;
        Tell(From<BarnChangeCapacity>(Me().Barn));
    }
}

// A store rises by exactly one grade: from grade 3, only a row of grade 4 and the same type
// passes. Each refusal names a barn and a silo result, and the first one that the response has is
// used.
static void EnlargeStore(StuffType type, int wareHouseRef) {
    auto next = Row<Blueprint::WareHouse>(wareHouseRef);
    if (!next || next->Type != type) throw Refusal{{"BadBarnWareHouseRef", "BadSiloWareHouseRef"}};
    if (next->Grade != CurrentStore(type)->Grade + 1) throw Refusal{{"BadBarnWareHouseGrade", "BadSiloWareHouseGrade"}};
    SpendMaterials(next);
    RebuildStore(next);
}

RULE(BarnCapacityIncrease) { EnlargeStore(StuffType::Barn, req.WareHouseRef); }
RULE(SiloCapacityIncrease) { EnlargeStore(StuffType::Silo, req.WareHouseRef); }

// Players buy missing goods to use them immediately, so the goods don't have to fit into the store.
static void BuyLacking(StuffType type, List<Ref<MaterialItem>> goods, int shownPrice) {
    for (auto& item : goods) {
        auto row = Row<Blueprint::Stuff>(item->ItemRef);
        if (!row || row->Type != type) throw Refusal{{"BadBarnRef", "BadSiloRef"}};
        if (item->Count < 1) throw Refusal{{"BadBarnItemCount", "BadSiloItemCount"}};
    }
    // The price is computed from the goods, and the client's figure is only passed along with it.
    PayCrystals(PriceOfGoods(goods), shownPrice);
    for (auto& item : goods) GainEvenIfFull(item->ItemRef, item->Count);
}

RULE(BarnItemBuyNow) { BuyLacking(StuffType::Barn, req.ItemList, req.CostCrystal); }
RULE(SiloItemBuyNow) { BuyLacking(StuffType::Silo, req.ItemList, req.CostCrystal); }

ON(NewPlayer) {
    auto buildings = MyTown().WareHouseList;
    for (auto& preset : Presets(Blueprint::PresetType::WareHouse))
        Add(buildings, Make<WareHouse>(NextNo(buildings, &WareHouse::WareHouseNo), preset->ID, MainTownRef, preset->Pos,
                           preset->Dirction));
}

template<class R> static void GainOfEachRow(Stock stock, int count) {
    for (auto [id, row] : Table<R>())
        if (row->LevLimit <= MyLevel()) Gain(stock, id, count);
}

ON(GrownPlayer) {
    constexpr int levelsPerGrade = 4; // keeps the stores below the last grade, so that players can try out an upgrade
    // Level 10 gives grade 2 + 10 / 4 = 4, and levels below 4 give grade 2. Rows of both types
    // match, so barn and silo are both rebuilt, without spending materials.
    for (auto [id, grade] : Table<Blueprint::WareHouse>())
        if (grade->Grade == 2 + MyLevel() / levelsPerGrade) RebuildStore(grade);
    GainOfEachRow<Blueprint::Stuff>(Stock::Stuff, 5);
    GainOfEachRow<Blueprint::Ticket>(Stock::Ticket, 20);
    GainOfEachRow<Blueprint::Furniture>(Stock::Furniture, 1);
    GainOfEachRow<Blueprint::Artifact>(Stock::Artifact, 1);
    GainOfEachRow<Blueprint::Specialty>(Stock::Specialty, 1);
}
}
