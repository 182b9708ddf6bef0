// Compares what is in the town, except what the tests of a subject compare themselves.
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
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include "state/data_manager.h"
#include "state/production/artifact_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/tree_data.h"
#include "state/town/building_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/buildings/building_manager.h"
#include "world/production/farms/farm_manager.h"

namespace town_audits {
using Rules::Town;

// Puts the game's picture of the town from DataManager beside the service's from Rules::Town().
// Most audits add one entry per thing to both sides, under the same name and number and with the
// values in the same order, so a change to one side needs the same change on the other. Single
// facts go straight into Compare. For several kinds CheckAllUnlocked then looks through the game's
// collection or its controllers.
static DataManager& Data() { return DataManager::Instance(); }

// Finds the table row that the service stores with the building. Warehouses hold it in
// WareHouseRef, the others give it as the number of their InteriorId.
static int64_t RowOf(const BuildingData& building) {
    auto store = dynamic_cast<const WareHouseData*>(&building);
    return store ? store->WareHouseRef->ID : building.InteriorId.No;
}

AUDIT(TownItself) {
    audit.Compare("the sky", int(Data().Town->TownDayNightState), int(Town().DayNightState));
    // At home the name is compared in any case. A guest's empty name is passed over, but a wrong
    // name that did arrive is still noticed.
    if (!Data().IsInAnotherPlayersTown() || !Data().Town->Name.Get().empty()) // guests don't get the name "My Town"
        audit.Compare("the town's name", Data().Town->Name.Get(), Town().TownName);
    if (Data().IsInAnotherPlayersTown())
        audit.Compare(
            "the host's followers", Data().Resident->FollowerCount, Rules::FriendCountsOf(Rules::TownId()).followers);
    if (Data().IsInMyTown()) // visitors aren't notified of changes
        audit.Compare("field points", Data().Town->FieldPoint, Town().FieldPoint);
}

AUDIT(Buildings) {
    for (auto& [id, building] : Data().Buildings) {
        if (id.Type == IdentifierType::SlotBuilding) continue; // its row says where it stands
        GridPos at = building->LocalGridPos;
        // Shops and warehouses are told apart by their numbers. Of the other kinds there is one
        // each, so they get number 1, the same that is passed to kept below.
        bool isOneOfSeveral = id.Type == IdentifierType::Shop || id.Type == IdentifierType::WareHouse;
        int64_t no = isOneOfSeveral ? id.No : 1;
        audit.AddClientValues(
            Name(id.Type), no, RowOf(*building), building->TownRefID, at.gridX, at.gridY, building->Direction);
        // Only some buildings have a building time. It gets an entry of its own, so the others
        // don't need an invented value.
        if (auto construction = dynamic_cast<Construction*>(building.get()))
            audit.AddClientValues("building time of " + Name(id.Type), no, construction->BuildAt.ticks);
    }
    // Adds one building of the service. The types name their row differently, so the caller passes
    // a pointer to that member. A building the service doesn't have adds nothing, and if the game
    // shows one, its entry has no counterpart.
    auto kept = [&](IdentifierType kind, int64_t no, auto building, auto row) {
        if (!building) return;
        audit.AddServiceValues(Name(kind), no, (*building).*row, building->TownRef, building->Pos->X, building->Pos->Y,
            building->Direction);
        // Decided while compiling, for each type on its own: a type without BuildAt skips this
        // part. It is the counterpart of the cast to Construction above.
        if constexpr (requires { building->BuildAt; })
            audit.AddServiceValues("building time of " + Name(kind), no, building->BuildAt.ticks);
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
    audit.CheckAllUnlocked("building", Data().Buildings);
    // The controllers are a separate collection from the data, so they are looked through as well.
    audit.CheckAllUnlocked("building's controller", BuildingManager::Instance().Ctrls);
}

AUDIT(Farms) {
    for (auto& [no, farm] : Data().Farms) {
        // A plot without a crop counts as row 0, which has to match the service's CropRef.
        audit.AddClientValues("farm", no, farm->GridPos.gridX, farm->GridPos.gridY,
            farm->HasCrop() ? farm->CropRef->ID : 0, farm->HelperId());
        // The time is compared only while something grows. On an empty plot the two sides may hold
        // different leftovers, which don't matter. The service's side has the same condition.
        if (farm->HasCrop()) audit.AddClientValues("ripening of farm", no, farm->GrowAt.ticks);
    }
    for (auto& farm : Town().FarmList) {
        audit.AddServiceValues(
            "farm", farm->FarmNo, farm->Pos->X, farm->Pos->Y, farm->CropRef, OrNew(farm->HelperInfo)->AvatarID);
        if (farm->CropRef) audit.AddServiceValues("ripening of farm", farm->FarmNo, farm->GrowAt.ticks);
    }
    audit.CheckAllUnlocked("farm", FarmManager::Instance().Ctrls);
}

AUDIT(Trees) {
    // Besides place and kind, this compares the remaining count and the time of the next fruit, so
    // a harvest that only one side has booked is noticed.
    for (auto& [no, tree] : Data().Trees)
        audit.AddClientValues("tree", no, tree->TreeRef->ID, tree->GridPos.gridX, tree->GridPos.gridY,
            tree->RemainCount, tree->FruitAt.ticks, tree->HelperID());
    for (auto& tree : Town().TreeList)
        audit.AddServiceValues("tree", tree->TreeNo, tree->TreeRef, tree->Pos->X, tree->Pos->Y, tree->RemainCount,
            tree->FruitAt.ticks, tree->HelperId());
}

AUDIT(Ranches) {
    // The animals are only counted here: a ranch with three on both sides matches, whichever three
    // they are.
    for (auto& [no, ranch] : Data().Ranches)
        audit.AddClientValues("ranch", no, ranch->RanchRef->ID, ranch->GridPos.gridX, ranch->GridPos.gridY,
            ranch->Direction, ranch->RanchState, ranch->Livestocks.size());
    for (auto& ranch : Town().RanchList)
        audit.AddServiceValues("ranch", ranch->RanchNo, ranch->RanchRef, ranch->Pos->X, ranch->Pos->Y, ranch->Direction,
            ranch->State, ranch->LivestockList.size());
    audit.CheckAllUnlocked("ranch", Data().Ranches);
}

AUDIT(Factories) {
    // State and capacity are included, so an extension that the game shows but the service didn't
    // store makes a difference. What is being produced isn't compared here.
    for (auto& [no, factory] : Data().Factories)
        audit.AddClientValues("factory", no, factory->FactoryRef->ID, factory->GridPos.gridX, factory->GridPos.gridY,
            factory->Direction, factory->FactoryState, factory->Capacity);
    for (auto& factory : Town().FactoryList)
        audit.AddServiceValues("factory", factory->FactoryNo, factory->FactoryRef, factory->Pos->X, factory->Pos->Y,
            factory->Direction, factory->State, factory->Capacity);
    audit.CheckAllUnlocked("factory", Data().Factories);
}

AUDIT(Facilities) {
    for (auto& [no, facility] : Data().Facilities)
        audit.AddClientValues("facility", no, facility->FacilityRef->ID, facility->GridPos.gridX,
            facility->GridPos.gridY, facility->Direction, facility->FacilityState);
    for (auto& facility : Town().FacilityList)
        audit.AddServiceValues("facility", facility->FacilityNo, facility->FacilityRef, facility->Pos->X,
            facility->Pos->Y, facility->Direction, facility->State);
    audit.CheckAllUnlocked("facility", Data().Facilities);
}

AUDIT(Decorations) {
    // Decorations have no state to compare: kind, cell and direction are all that is taken from
    // either side.
    for (auto& [no, deco] : Data().FieldDecos)
        audit.AddClientValues(
            "decoration", no, deco->ArtifactRef->ID, deco->GridPos.gridX, deco->GridPos.gridY, deco->Direction);
    for (auto& deco : Town().FieldDecoList)
        audit.AddServiceValues(
            "decoration", deco->FieldDecoNo, deco->ArtifactRef, deco->Pos->X, deco->Pos->Y, deco->Direction);
}
}
