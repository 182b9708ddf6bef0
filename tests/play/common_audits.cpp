// Money, stores, and the things that stand in the town.
#include "play/audit.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/artifact_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/tree_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/building_data.h"
#include "state/town/town_data.h"
#include "world/buildings/building_manager.h"
#include "world/production/farms/farm_manager.h"

namespace common_audits {
using Rules::Me;
using Rules::Stock;
using Rules::Town;

static DataManager& Data() { return DataManager::Instance(); }
// Dereferences the client's own player record, so an audit can run only once that record exists.
static MyAvatarData& Mine() { return *Data().MyAvatar; }

// In each Same the first value is the client's copy and the second is what the service holds for
// the same player, so a difference means that the two have drifted apart.
AUDIT(Money) {
    auto& money = *Mine().Money;
    auto& kept = *Me().AvatarMoney;
    audit.Same("coins", money.Coin(), kept.Coin);
    audit.Same("crystals", money.Crystal(), kept.Crystal);
    audit.Same("hearts", money.Heart(), kept.Heart);
    audit.Same("level", Mine().Level, Rules::MyLevel());
    audit.Same("experience", Mine().Stat->Exp(), Me().AvatarLevel->Exp);
}

// The Fx values are stored apart from the counts that Money and Stores read. They are compared
// straight with the service, so a display that lags behind is found even when the count behind it
// is right. With 500 coins on both sides but FxCoin still at 480, Money passes and this audit
// doesn't.
AUDIT(WhatTheHudShows) {
    audit.Same("shown coins", Mine().Money->FxCoin, Me().AvatarMoney->Coin);
    audit.Same("shown crystals", Mine().Money->FxCrystal, Me().AvatarMoney->Crystal);
    audit.Same("shown hearts", Mine().Money->FxHeart, Me().AvatarMoney->Heart);
    audit.Same("shown level", Mine().FXLevel, Rules::MyLevel());
    audit.Same("shown experience", Mine().Stat->FxExp, Me().AvatarLevel->Exp);
    audit.Same("shown in the barn", Mine().Stuff->FxTotalCount, Me().Barn->TypeCount);
    audit.Same("shown in the silo", Mine().Seed->FxTotalCount, Me().Silo->TypeCount);
}

// Asks both sides about each row of the table instead of walking either side's bag, so an item
// that just one side holds isn't passed over. The client's stores are read in different ways,
// hence the callback; the service's need only the Stock.
template<class R>
static void CountEachRow(Audit& audit, const std::string& kind, Stock stock, const Fn<int(int32_t)>& held) {
    for (auto [id, row] : Table<R>()) audit.Same(kind + " " + std::to_string(id), held(id), Rules::Held(stock, id));
}

AUDIT(Stores) {
    auto& me = Mine();
    CountEachRow<Blueprint::Stuff>(audit, "goods", Stock::Stuff, [&](int32_t id) { return me.GetStuffCount(id); });
    CountEachRow<Blueprint::Ticket>(
        audit, "ticket", Stock::Ticket, [&](int32_t id) { return me.Ticket->GetCount(id); });
    CountEachRow<Blueprint::Furniture>(
        audit, "furniture", Stock::Furniture, [&](int32_t id) { return me.Furniture->GetCount(id); });
    CountEachRow<Blueprint::Artifact>(
        audit, "artifact", Stock::Artifact, [&](int32_t id) { return me.Artifact->GetCount(id); });
    CountEachRow<Blueprint::Specialty>(
        audit, "specialty", Stock::Specialty, [&](int32_t id) { return me.Specialty->GetCount(id); });
    // Clothes are listed entry by entry from both sides rather than counted per table row. Entries
    // with a count of 0 are left out, so a side that keeps a used-up entry still agrees with one
    // that has dropped it.
    for (auto& bag : me.ClothBagList)
        for (auto& item : OrEmpty(bag->ItemList))
            if (item->ItemCount > 0) audit.Client("clothes", item->EquipmentRef, item->ItemCount);
    for (auto& bag : Me().ClothBagList)
        for (auto& item : bag->ItemList)
            if (item->ItemCount > 0) audit.Service("clothes", item->EquipmentRef, item->ItemCount);
    audit.Same("goods in the barn", me.Stuff->TotalCount(), Me().Barn->TypeCount);
    audit.Same("goods in the silo", me.Seed->TotalCount(), Me().Silo->TypeCount);
    audit.Same("room in the barn", me.Stuff->Capacity(), Me().Barn->BarnCapacity);
    audit.Same("room in the silo", me.Seed->Capacity(), Me().Silo->SiloCapacity);
    audit.Unlocked("the barn", me.Stuff);
    audit.Unlocked("the silo", me.Seed);
    audit.Unlocked("the mail box", me.MailBox);
    audit.Unlocked("the friends' mail box", me.SocialMailBox);
    audit.Unlocked("the notices' mail box", me.NoticeMailBox);
}

// Finds the table row behind a building on the client: a warehouse carries its own, any other
// building gives the number in InteriorId. The cast is made on a pointer, so for other types it
// yields null instead of throwing.
static int64_t RowOf(const BuildingData& building) {
    auto store = dynamic_cast<const WareHouseData*>(&building);
    return store ? store->WareHouseRef->ID : building.InteriorId.No;
}

AUDIT(TownItself) {
    audit.Same("the sky", int(Data().Town->TownDayNightState), int(Town().DayNightState));
    audit.Same("the town's name, " + Town().TownName, Data().Town->Name.Get() == Town().TownName, true);
}

// The client keeps its buildings in one map, the service in separate fields and lists. Both are
// brought to the same form: kind, number, row, town reference, position and direction. A value
// added to one call needs its partner in the other, in the same order.
AUDIT(Buildings) {
    for (auto& [id, building] : Data().Buildings) {
        if (id.Type == IdentifierType::SlotBuilding) continue; // its row says where it stands
        GridPos at = building->LocalGridPos;
        bool isOneOfSeveral = id.Type == IdentifierType::Shop || id.Type == IdentifierType::WareHouse;
        // Shops and warehouses keep their own numbers. Any other building counts as number 1
        // whatever its id holds, because the service's side passes 1 for it too: shop 3 stays 3, a
        // house becomes 1.
        int64_t no = isOneOfSeveral ? id.No : 1;
        audit.Client(Name(id.Type), no, RowOf(*building), building->TownRefID, at.gridX, at.gridY, building->Direction);
        if (auto construction = dynamic_cast<Construction*>(building.get()))
            audit.Client("building time of " + Name(id.Type), no, construction->BuildAt.ticks);
    }
    // Takes the row as a pointer to member, because each type names that field differently. A null
    // building is one that the town doesn't have, and adds no entry.
    auto kept = [&](IdentifierType kind, int64_t no, auto building, auto row) {
        if (!building) return;
        audit.Service(Name(kind), no, (*building).*row, building->TownRef, building->Pos->X, building->Pos->Y,
            building->Direction);
        // Decided at compile time for each type passed in, so a type without BuildAt still
        // compiles. The client's side asks for a Construction instead, and the two conditions have
        // to cover the same kinds.
        if constexpr (requires { building->BuildAt; })
            audit.Service("building time of " + Name(kind), no, building->BuildAt.ticks);
    };
    using namespace Orvo;
    kept(IdentifierType::House, 1, Town().House, &House::HouseRef);
    kept(IdentifierType::Aquarium, 1, Town().Aquarium, &Aquarium::AquariumRef);
    kept(IdentifierType::BeautyShop, 1, Town().BeautyShop, &BeautyShop::BeautyShopRef);
    kept(IdentifierType::Laboratory, 1, Town().Laboratory, &Laboratory::LaboratoryRef);
    kept(IdentifierType::CraftShop, 1, Town().CraftShop, &CraftShop::CraftShopRef);
    for (auto& shop : Town().ShopList) kept(IdentifierType::Shop, shop->ShopNo, shop, &Shop::ShopRef);
    for (auto& store : Town().WareHouseList)
        kept(IdentifierType::WareHouse, store->WareHouseNo, store, &WareHouse::WareHouseRef);
    audit.AllUnlocked("building", Data().Buildings);
    audit.AllUnlocked("building's controller", BuildingManager::Instance().Ctrls);
}

AUDIT(Farms) {
    for (auto& [no, farm] : Data().Farms) {
        // An empty farm has no crop row to read on the client, so it reports 0 to match the
        // service's CropRef when nothing is planted.
        audit.Client("farm", no, farm->GridPos.gridX, farm->GridPos.gridY, farm->HasCrop() ? farm->CropRef->ID : 0,
            farm->HelperId());
        // The ripening time is an entry only while there is a crop, on both sides, so a time left
        // over on an empty farm can't count as a difference.
        if (farm->HasCrop()) audit.Client("ripening of farm", no, farm->GrowAt.ticks);
    }
    for (auto& farm : Town().FarmList) {
        audit.Service(
            "farm", farm->FarmNo, farm->Pos->X, farm->Pos->Y, farm->CropRef, OrNew(farm->HelperInfo)->AvatarID);
        if (farm->CropRef) audit.Service("ripening of farm", farm->FarmNo, farm->GrowAt.ticks);
    }
    audit.AllUnlocked("farm", FarmManager::Instance().Ctrls);
}

// Unlike a farm's ripening time, the fruit time is compared without a condition, so it has to
// agree even when RemainCount is 0.
AUDIT(Trees) {
    for (auto& [no, tree] : Data().Trees)
        audit.Client("tree", no, tree->TreeRef->ID, tree->GridPos.gridX, tree->GridPos.gridY, tree->RemainCount,
            tree->FruitAt.ticks, tree->HelperID());
    for (auto& tree : Town().TreeList)
        audit.Service("tree", tree->TreeNo, tree->TreeRef, tree->Pos->X, tree->Pos->Y, tree->RemainCount,
            tree->FruitAt.ticks, tree->HelperId());
}

// Animals are compared by number alone: three on each side agree, whatever state each of them is
// in.
AUDIT(Ranches) {
    for (auto& [no, ranch] : Data().Ranches)
        audit.Client("ranch", no, ranch->RanchRef->ID, ranch->GridPos.gridX, ranch->GridPos.gridY, ranch->Direction,
            ranch->RanchState, ranch->Livestocks.size());
    for (auto& ranch : Town().RanchList)
        audit.Service("ranch", ranch->RanchNo, ranch->RanchRef, ranch->Pos->X, ranch->Pos->Y, ranch->Direction,
            ranch->State, ranch->LivestockList.size());
    audit.AllUnlocked("ranch", Data().Ranches);
}

// Capacity is part of the entry, so a factory enlarged on one side only shows up as a difference.
AUDIT(Factories) {
    for (auto& [no, factory] : Data().Factories)
        audit.Client("factory", no, factory->FactoryRef->ID, factory->GridPos.gridX, factory->GridPos.gridY,
            factory->Direction, factory->FactoryState, factory->Capacity);
    for (auto& factory : Town().FactoryList)
        audit.Service("factory", factory->FactoryNo, factory->FactoryRef, factory->Pos->X, factory->Pos->Y,
            factory->Direction, factory->State, factory->Capacity);
    audit.AllUnlocked("factory", Data().Factories);
}

AUDIT(Facilities) {
    for (auto& [no, facility] : Data().Facilities)
        audit.Client("facility", no, facility->FacilityRef->ID, facility->GridPos.gridX, facility->GridPos.gridY,
            facility->Direction, facility->FacilityState);
    for (auto& facility : Town().FacilityList)
        audit.Service("facility", facility->FacilityNo, facility->FacilityRef, facility->Pos->X, facility->Pos->Y,
            facility->Direction, facility->State);
    audit.AllUnlocked("facility", Data().Facilities);
}

// Covers what has been placed in the town, while Stores covers what lies in the bags. The key is
// the decoration's own number, so two of the same artifact remain two entries.
AUDIT(Decorations) {
    for (auto& [no, deco] : Data().FieldDecos)
        audit.Client(
            "decoration", no, deco->ArtifactRef->ID, deco->GridPos.gridX, deco->GridPos.gridY, deco->Direction);
    for (auto& deco : Town().FieldDecoList)
        audit.Service("decoration", deco->FieldDecoNo, deco->ArtifactRef, deco->Pos->X, deco->Pos->Y, deco->Direction);
}
}
