// The wild animals and flowers of a town. The client chooses their places, and holds back what the owner's level doesn't
// allow yet.
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
constexpr int FirstFlowerSlots = 3, FirstFlowerTime = 1;

// The seeds that are switched on take turns.
static void FillFlowerSlots(TownBag& town) {
    std::vector<int> sown;
    for (auto& seed : town.FlowerSeedList)
        if (seed->SeedActive) sown.push_back(seed->FlowerRef);
    size_t slots = size_t(Row<Blueprint::FlowerSlot>(town.FlowerInfo->FlowerSlotRef)->SlotQty);
    for (size_t i = town.FlowerSlotList.size(); i < slots && !sown.empty(); ++i)
        Add(town.FlowerSlotList, Make<FlowerSlot>(i + 1, sown[i % sown.size()], JustNow()));
}

static void OpenSeed(int flowerRef) {
    if (!Find(MyTown().FlowerSeedList, &FlowerSeed::FlowerRef, flowerRef))
        Add(MyTown().FlowerSeedList, Make<FlowerSeed>(flowerRef, 0, /*SeedOpen*/ true, /*SeedActive*/ true));
}

ON(NewPlayer) {
    auto& town = MyTown();
    for (auto [id, kind] : Table<Blueprint::Animal>())
        Add(town.AnimalList, Make<Animal>(NextNo(town.AnimalList, &Animal::AnimalNo), id, JustNow()));
    town.FlowerInfo = Make<FlowerInfo>(FirstFlowerSlots, FirstFlowerTime);
    OpenSeed(RowWith(&Blueprint::Flower::Special, false)->ID);
    FillFlowerSlots(town);
}

ON(Grown) {
    if (MyLevel() < RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::Flower)->Level) return;
    for (auto [id, kind] : Table<Blueprint::Flower>()) OpenSeed(id);
    MyTown().FlowerInfo->FlowerSlotRef = int(Table<Blueprint::FlowerSlot>().size());
    FillFlowerSlots(MyTown());
}
}
