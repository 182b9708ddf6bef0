/*
 * Turns the records of a town, as the server sends them, into the models that DataManager holds. A
 * setter typically checks a record for a position and a table row, adds a model under its number
 * and fills it in; a record that fails the check is skipped and the rest still load. Many setters
 * go through AddModel, which refuses a number in use, so they add to the data but don't refresh
 * what is there. The jobs that apply changes also use some of them, with a list of one, to add a
 * new object.
 */
#include "jobs/town/town_bag_jobs.h"
#include "core/config/game_config.h"
#include "engine/time/local_clock.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/boat_data.h"
#include "state/orders/raft_data.h"
#include "state/production/artifact_mixer_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/production/tree_data.h"
#include "state/production/wildlife_data.h"
#include "state/tables/expected_row.h"
#include "state/town/aquarium_data.h"
#include "state/town/field_object_data.h"
#include "state/town/house_data.h"
#include "state/town/name_plate_data.h"
#include "state/town/shop_data.h"
#include "state/town/town_flower_data.h"

namespace Jobs {
// Reads the record without a null test, so callers that hold a single building test it first.
template<class Thing> static bool HasPositionOrLog(const Ref<Thing>& record, std::string_view kind) {
    if (!record->Pos) DCon::LogError("{0} has no position", kind);
    return bool(record->Pos);
}

// Returns the table row of the record. If it has no position or no row, returns null and logs an error.
template<class R, class Thing> static Ref<R> RowOfPlaced(const Ref<Thing>& record, int32_t rowID, std::string kind) {
    // The position is tested first, so a record that lacks both logs only the missing position.
    // The kind also forms the other message: "Farm" gives "FarmRef is null: ".
    return HasPositionOrLog(record, kind) ? ExpectedRow<R>(rowID, kind + "Ref is null: ") : nullptr;
}

// Adds an empty object to `models` under the number. Returns null if the number is already in use.
template<class Key, class Model> static Ref<Model> AddModel(OrderedMap<Key, Ref<Model>>& models, int32_t no) {
    // try_emplace looks up and inserts in one step and leaves an existing entry alone. If tree 12
    // is already loaded, added is false, the caller gets null and skips the record, and the tree
    // stays as it was. Otherwise the entry holds null until the new object is assigned to it, and
    // the caller must then fill that object in.
    auto [entry, added] = models.try_emplace(no);
    return added ? entry->second = New<Model>() : nullptr;
}

// The interior isn't attached to anything yet; the caller has to pass it to its building with
// SetInteriorData.
template<class Interior> static Ref<Interior> NewInterior(int32_t buildingNo, int32_t rowID) {
    auto interior = New<Interior>();
    interior->Set(buildingNo, rowID);
    return interior;
}

void SetDataFromTownBag(const Orvo::TownBag& bag) {
    // Parts of the bag that are null are passed on without a test, because the setters handle
    // them. A null building or list adds nothing, except that SetFactorySkinData still adds the
    // default skins.
    SetHouseData(bag.House);
    SetShopData(bag.ShopList);
    SetWarehouseData(bag.WareHouseList);
    SetSlotBuildingData(bag.SlotBuildingList);
    SetAquariumData(bag.Aquarium);
    SetBeautyShopData(bag.BeautyShop);
    SetLaboratoryData(bag.Laboratory);
    SetCraftShopData(bag.CraftShop);
    SetFarmData(bag.FarmList);
    SetRanchAndLivestockData(bag.RanchList);
    // Skins go in before the factories, because a factory calls FindActiveSkin while it is being
    // loaded.
    SetFactorySkinData(bag.FactorySkinList);
    SetFactoryData(bag.FactoryList);
    SetSpecialtyMakerData(bag.SpecialtyMakerList);
    SetFieldDecoData(bag.FieldDecoList);
    SetTreeData(bag.TreeList);
    SetFacilityData(bag.FacilityList);
    SetNamePlateData(bag.NamePlateList);
    SetLetterData(bag.LetterList);
    SetPackageData(bag.PackageList);
    SetPosyData(bag.PosyList);
    SetFriendGiftData(bag.FriendGiftList);
    SetShellfishData(bag.ShellfishList);
    SetAnimalData(bag.AnimalList);
    SetFlowerData(bag.FlowerInfo, bag.FlowerSeedList, bag.FlowerSlotList);
    SetRaftData(bag.Raft);
    SetBoatData(bag.BoatList);
    SetArtifactMixer(bag.ArtifactMixerList);
}

// ---- buildings
void SetHouseData(Ref<Orvo::House> house) {
    // The row is used for more than the check: its GroupID becomes the building number and its ID
    // the row of the house. If rows 101 and 102 both belonged to group 1, either would give
    // building number 1, so the number can stay the same when the house changes its row.
    auto row = house ? RowOfPlaced<Blueprint::House>(house, house->HouseRef, "House") : nullptr;
    if (!row) return;
    auto interior = NewInterior<HouseInteriorData>(row->GroupID, row->ID);
    interior->SetLinoleums(house->LinoleumList);
    interior->SetWallpapers(house->WallPaperList);
    interior->SetParitions(house->PartitionList);
    interior->SetDecoItems(house->DecoItemList);

    auto& data = DataManager::Instance();
    auto model = data.AddHouse(row->GroupID);
    model->Set(row->GroupID, row->ID, house->TownRef, house->Pos, house->Direction);
    model->SetInteriorData(interior);
    model->SetInteriorPoint(house->InteriorPoint);
    model->BuildState = BuildingBuildState::FIRSTPLACE;
    // Loading a town that is being visited must leave the player's own reference alone.
    if (data.IsInMyTown()) data.MyAvatar->HouseInteriorRef = row->ID;
}

void SetShopData(List<Ref<Orvo::Shop>> shops) {
    for (auto& shop : OrEmpty(shops)) {
        // Only the existence of the row matters here. Shops have a number of their own in the
        // record, so they don't need the GroupID that the house uses.
        if (!RowOfPlaced<Blueprint::Shop>(shop, shop->ShopRef, "Shop")) continue;
        auto model = DataManager::Instance().AddShop(shop->ShopNo);
        model->Set(shop->ShopNo, shop->ShopRef, shop->TownRef, shop->Pos, shop->Direction);
        model->SetShopDpItems(shop->ItemList, shop->ItemExpireAt);
        model->SetInteriorData(NewInterior<ShopInteriorData>(shop->ShopNo, shop->ShopRef));
        model->BuildState = BuildingBuildState::FIRSTPLACE;
    }
}

void SetWarehouseData(List<Ref<Orvo::WareHouse>> warehouses) {
    for (auto& store : OrEmpty(warehouses)) {
        // A warehouse is checked like a shop but gets no interior and no items.
        if (!RowOfPlaced<Blueprint::WareHouse>(store, store->WareHouseRef, "WareHouse")) continue;
        auto model = DataManager::Instance().AddWareHouse(store->WareHouseNo);
        model->Set(store->WareHouseNo, store->WareHouseRef, store->TownRef, store->Pos, store->Direction);
        model->BuildState = BuildingBuildState::FIRSTPLACE;
    }
}

void SetSlotBuildingData(List<Ref<Orvo::SlotBuilding>> buildings) {
    for (auto& building : OrEmpty(buildings)) {
        // The model of a slot building takes no position, so the row is looked up directly instead
        // of through RowOfPlaced, which would insist on one.
        if (!ExpectedRow<Blueprint::SlotBuilding>(building->SlotBuildingRef, "SlotBuildingRef is null: ")) continue;
        auto model = DataManager::Instance().AddSlotBuilding(building->SlotBuildingNo);
        model->Set(building->SlotBuildingNo, building->SlotBuildingRef);
        model->SetBuildingState(building->BuildAt, building->State);
        model->BuildState = BuildingBuildState::FIRSTPLACE;
    }
}

// Sets the data of a building that takes time to build and exists only once in a town.
template<class Model, class Thing>
static void FillBuilding(const Ref<Model>& model, int32_t buildingNo, int32_t rowID, const Thing& record) {
    // The number and the row are separate parameters because callers differ. The aquarium and the
    // beauty shop pass the GroupID and the ID of their row, the laboratory and the craft shop pass
    // the ID for both.
    model->Set(buildingNo, rowID, record.TownRef, record.Pos, record.Direction);
    // Mind the order of the arguments: SetBuildingState takes the time first and then the state,
    // while SetState of ranches, factories and facilities takes the state first.
    model->SetBuildingState(record.BuildAt, record.State);
    // BuildState is kept apart from the state in the record. It starts as FIRSTPLACE for each
    // building filled in here, whatever record.State says.
    model->BuildState = BuildingBuildState::FIRSTPLACE;
}

void SetAquariumData(Ref<Orvo::Aquarium> aquarium) {
    auto row = aquarium ? RowOfPlaced<Blueprint::Aquarium>(aquarium, aquarium->AquariumRef, "Aquarium") : nullptr;
    if (!row) return;
    auto interior = NewInterior<AquariumInteriorData>(row->GroupID, row->ID);
    interior->FishList = OrEmpty(aquarium->FishList);
    interior->SetRewardInfo(aquarium->FishRewardInfo);
    for (auto& tank : OrEmpty(aquarium->FishTankList)) {
        // The reference is needed so that the assignment below changes the interior itself and not
        // a local copy. A habitat other than River goes to the sea tank, and of two tanks for the
        // same place the later one stays.
        auto& place = tank->Habitat == Blueprint::FishHabitat::River ? interior->RiverFishTank : interior->SeaFishTank;
        place = tank;
    }
    auto model = DataManager::Instance().AddAquarium(row->GroupID);
    FillBuilding(model, row->GroupID, row->ID, *aquarium);
    model->SetInteriorData(interior);
}

void SetBeautyShopData(Ref<Orvo::BeautyShop> shop) {
    auto row = shop ? RowOfPlaced<Blueprint::BeautyShop>(shop, shop->BeautyShopRef, "BeautyShop") : nullptr;
    if (!row) return;
    auto model = DataManager::Instance().AddBeautyShop(row->GroupID);
    FillBuilding(model, row->GroupID, row->ID, *shop);
    model->SetInteriorData(NewInterior<BeautyShopInteriorData>(row->GroupID, row->ID));
}

void SetLaboratoryData(Ref<Orvo::Laboratory> laboratory) {
    // This test has to come before the lookup, which already reads LaboratoryRef from the record.
    if (!laboratory) return;
    // The laboratory is the only building filled through FillBuilding that gets no interior.
    if (auto row = RowOfPlaced<Blueprint::Laboratory>(laboratory, laboratory->LaboratoryRef, "Laboratory"))
        FillBuilding(DataManager::Instance().AddLaboratory(row->ID), row->ID, row->ID, *laboratory);
}

void SetCraftShopData(Ref<Orvo::CraftShop> shop) {
    auto row = shop ? RowOfPlaced<Blueprint::CraftShop>(shop, shop->CraftShopRef, "CraftShop") : nullptr;
    if (!row) return;
    auto model = DataManager::Instance().AddCraftShop(row->ID);
    FillBuilding(model, row->ID, row->ID, *shop);
    model->SetInteriorData(NewInterior<CraftShopInteriorData>(row->ID, row->ID));
}

// ---- production
void SetFarmData(List<Ref<Orvo::Farm>> farms) {
    for (auto& farm : OrEmpty(farms)) {
        if (!RowOfPlaced<Blueprint::Farm>(farm, farm->FarmRef, "Farm")) continue;
        auto model = AddModel(DataManager::Instance().Farms, farm->FarmNo);
        if (!model) continue;
        model->Set(farm->FarmNo, farm->FarmRef, farm->TownRef);
        // The direction is fixed for farms; none is read from the record.
        model->SetPos(farm->Pos, Blueprint::Direction::South);
        model->SetCrop(farm->CropRef, farm->GrowAt);
        model->SetHelper(farm->HelperInfo);
        // A CropRef of 0 means that nothing is planted and isn't an error. Any other value should
        // have given the model a crop in SetCrop. If it didn't, the error is logged and the farm
        // stays loaded without one.
        if (farm->CropRef != 0 && !model->HasCrop()) DCon::LogError("CropRef is null: {0}", farm->CropRef);
    }
}

// The model goes to DataManager, while the ranch is told only the number, so both calls are needed
// to connect them. An animal without a table row reaches neither. The ranch must already have its
// RanchID, since the animal's model stores it.
void AddToRanch(RanchData& ranch, const Orvo::Livestock& animal) {
    if (!ExpectedRow<Blueprint::Livestock>(animal.LivestockRef, "LivestockRef is null: ")) return;
    auto model = New<LivestockData>();
    model->Set(animal.LivestockNo, animal.LivestockRef, int32_t(ranch.RanchID), animal.ProduceAt);
    DataManager::Instance().AddLivestock(model);
    ranch.AddLivestock(animal.LivestockNo);
}

void SetRanchAndLivestockData(List<Ref<Orvo::Ranch>> ranches) {
    for (auto& ranch : OrEmpty(ranches)) {
        if (!RowOfPlaced<Blueprint::Ranch>(ranch, ranch->RanchRef, "Ranch")) continue;
        auto model = AddModel(DataManager::Instance().Ranches, ranch->RanchNo);
        if (!model) continue;
        model->Set(ranch->RanchNo, ranch->RanchRef, ranch->TownRef);
        model->SetPos(ranch->Pos, ranch->Direction);
        model->SetState(ranch->State, ranch->BuildAt);
        model->BuildState = RanchBuildState::FIRSTPLACE;
        // The animals come last, because AddToRanch reads the ID of the ranch from the model. If
        // the ranch itself was skipped, its animals aren't loaded either.
        for (auto& animal : OrEmpty(ranch->LivestockList)) AddToRanch(*model, *animal);
    }
}

void SetFactorySkinData(List<Ref<Orvo::FactorySkin>> factorySkins) {
    auto add = [](int32_t skinRef, bool apply) {
        if (auto model = AddModel(DataManager::Instance().FactorySkins, skinRef)) model->SetSkinData(skinRef, apply);
    };
    // Default skins come from the table and not from the server, so they exist even if the list is
    // null. They start out as not applied.
    for (auto [id, row] : Table<Blueprint::FactorySkin>())
        if (row->Default) add(id, /*apply=*/false);
    for (auto& skin : OrEmpty(factorySkins))
        if (ExpectedRow<Blueprint::FactorySkin>(skin->SkinRef, "FactorySkinRef is null: "))
            add(skin->SkinRef, skin->Apply);
}

void SetFactoryData(List<Ref<Orvo::Factory>> factories) {
    for (auto& factory : OrEmpty(factories)) {
        if (!RowOfPlaced<Blueprint::Factory>(factory, factory->FactoryRef, "Factory")) continue;
        auto model = AddModel(DataManager::Instance().Factories, factory->FactoryNo);
        if (!model) continue;
        model->Set(factory->FactoryNo, factory->FactoryRef, factory->TownRef);
        model->SetPos(factory->Pos, factory->Direction);
        model->SetState(factory->State, factory->BuildAt);
        model->SetProductList(factory->ProductList);
        model->SetCapacity(factory->Capacity);
        model->BuildState = FactoryBuildState::FIRSTPLACE;
        // These two calls take no arguments and work from the model, so they come after its fields
        // have been set.
        model->FindActiveSkin();
        model->FindActiveSkill();
    }
}

void SetSpecialtyMakerData(List<Ref<Orvo::SpecialtyMaker>> makers) {
    for (auto& maker : OrEmpty(makers)) {
        // The row of a maker comes from the Specialty table, and the errors name that kind too: a
        // missing row logs "SpecialtyRef is null: ".
        if (!RowOfPlaced<Blueprint::Specialty>(maker, maker->SpecialtyRef, "Specialty")) continue;
        auto model = AddModel(DataManager::Instance().SpecialtyMakers, maker->SpecialtyMakerNo);
        if (!model) continue;
        model->Set(maker->SpecialtyMakerNo, maker->SpecialtyRef, maker->TownRef);
        model->SetPos(maker->Pos, maker->Direction);
        model->SetFinishAt(maker->FinishAt);
        model->SetHanderTarget(maker->HanderTarget);
        model->SetHander(maker->Hander);
        model->SetHanderAccept(maker->HanderAccept);
        model->SetProductRef(maker->ProductRef);
        model->SetProductCount(maker->ProductCount);
    }
}

void SetTreeData(List<Ref<Orvo::Tree>> trees) {
    for (auto& tree : OrEmpty(trees)) {
        if (!RowOfPlaced<Blueprint::Tree>(tree, tree->TreeRef, "Tree")) continue;
        auto model = AddModel(DataManager::Instance().Trees, tree->TreeNo);
        if (!model) continue;
        model->Set(tree->TreeNo, tree->TreeRef, tree->TownRef);
        // Trees are placed by grid position and, unlike most placed objects here, get no
        // direction.
        model->SetGridPos(tree->Pos);
        model->SetTreeState(tree->State, tree->FruitAt, tree->RemainCount, tree->Helper);
    }
}

void SetArtifactMixer(List<Ref<Orvo::ArtifactMixer>> artifactMixerList) {
    for (auto& mixer : OrEmpty(artifactMixerList)) {
        auto model = New<ArtifactMixerData>();
        model->Set(mixer->ArtifactMixerNo, mixer->TownRef);
        model->SetSlotCount(mixer->SlotCount);
        model->SetMixerState(mixer->State);
        model->SetFinishAt(mixer->FinishAt);
        model->SetRewardType(mixer->RewardType);
        model->SetRewardItem(mixer->RewardItem);
        model->SetHelperList(mixer->HelperInfoList);
        // The record is not checked for a position or a row up front. Instead the model is filled
        // in first and stored only if it ended up with an ArtifactMixerRef; otherwise it is
        // dropped when the loop goes on. try_emplace keeps a mixer that is already stored under
        // the number.
        if (model->ArtifactMixerRef)
            DataManager::Instance().ArtifactMixers.try_emplace(mixer->ArtifactMixerNo, model);
        else
            DCon::LogError("ArtifactMixerRef is null");
    }
}

// ---- decorations and facilities
void SetFieldDecoData(List<Ref<Orvo::FieldDeco>> fieldDecos) {
    for (auto& deco : OrEmpty(fieldDecos)) {
        // Floor tiles are rows of Artifact as well and end up in the same map; they are told apart
        // only when they are shown.
        if (!RowOfPlaced<Blueprint::Artifact>(deco, deco->ArtifactRef, "Artifact")) continue;
        auto model = AddModel(DataManager::Instance().FieldDecos, deco->FieldDecoNo);
        if (!model) continue;
        model->Set(deco->FieldDecoNo, deco->ArtifactRef, deco->TownRef);
        model->SetPos(deco->Pos, deco->Direction);
    }
}

void SetFacilityData(List<Ref<Orvo::Facility>> facilities) {
    for (auto& facility : OrEmpty(facilities)) {
        if (!RowOfPlaced<Blueprint::Facility>(facility, facility->FacilityRef, "Facility")) continue;
        auto model = AddModel(DataManager::Instance().Facilities, facility->FacilityNo);
        if (!model) continue;
        model->Set(facility->FacilityNo, facility->FacilityRef, facility->TownRef);
        model->SetPos(facility->Pos, facility->Direction);
        model->SetState(facility->State, facility->BuildAt);
        // Facilities follow the pattern of the factories, with three separate material counts in
        // place of the product list.
        model->SetMaterialQty(facility->MaterialCount1, facility->MaterialCount2, facility->MaterialCount3);
        model->BuildState = FacilityBuildState::FIRSTPLACE;
    }
}

void SetNamePlateData(List<Ref<Orvo::NamePlate>> namePlates) {
    for (auto& plate : OrEmpty(namePlates)) {
        // Name plates are Artifact rows too, but they have a map of their own, so a plate and a
        // decoration can have the same number.
        if (!RowOfPlaced<Blueprint::Artifact>(plate, plate->ArtifactRef, "Artifact")) continue;
        auto model = AddModel(DataManager::Instance().NamePlates, plate->NamePlateNo);
        if (!model) continue;
        model->Set(plate->NamePlateNo, plate->ArtifactRef, plate->TownRef);
        model->SetPos(plate->Pos, plate->Direction);
        model->SetNamePlateDesc(plate->Text);
    }
}

// ---- objects that other players have left
void SetLetterData(List<Ref<Orvo::Letter>> letters) {
    for (auto& letter : OrEmpty(letters)) {
        // For the objects in this group only the position is required; no table row is looked up.
        if (!HasPositionOrLog(letter, "Letter")) continue;
        auto model = AddModel(DataManager::Instance().Letters, letter->LetterNo);
        if (!model) continue;
        model->Set(letter->LetterNo, letter->TownRef, letter->State, letter->WillRemoveAt);
        model->SetPos(letter->Pos);
    }
}

void SetPackageData(List<Ref<Orvo::Package>> packages) {
    for (auto& package : OrEmpty(packages)) {
        if (!HasPositionOrLog(package, "Package")) continue;
        auto model = AddModel(DataManager::Instance().Packages, package->PackageNo);
        if (!model) continue;
        model->Set(package->PackageNo, package->TownRef, package->State, package->ItemState, package->WillRemoveAt);
        model->SetPos(package->Pos);
    }
}

void SetPosyData(List<Ref<Orvo::Posy>> posies) {
    for (auto& posy : OrEmpty(posies)) {
        if (!HasPositionOrLog(posy, "Posy")) continue;
        auto model = AddModel(DataManager::Instance().Posies, posy->PosyNo);
        if (!model) continue;
        // A posy has a row number but, unlike the letter, the package and the gift, is given no
        // state and no time of removal.
        model->Set(posy->PosyNo, posy->PosyRef, posy->TownRef);
        model->SetPos(posy->Pos);
    }
}

void SetFriendGiftData(List<Ref<Orvo::FriendGift>> gifts) {
    for (auto& gift : OrEmpty(gifts)) {
        if (!HasPositionOrLog(gift, "FriendGift")) continue;
        auto model = AddModel(DataManager::Instance().FriendGifts, gift->FriendGiftNo);
        if (!model) continue;
        model->Set(gift->FriendGiftNo, gift->TownRef, gift->State, gift->SenderId, gift->WillRemoveAt);
        model->SetPos(gift->Pos);
    }
}

// ---- objects that appear by themselves
void SetShellfishData(List<Ref<Orvo::Shellfish>> shellfishes) {
    // All shellfish share one row, whose number comes from the config, so without that row none
    // are added. Assigning through the index replaces an entry that exists, so a number that is
    // sent again gets a fresh model, whereas AddModel would keep the old one.
    for (auto& shellfish : OrEmpty(shellfishes))
        if (ExpectedRow<Blueprint::Shellfish>(GameConfig::Contents::ShellfishRefID, "ShellfishRef is null: "))
            DataManager::Instance().Shellfishes[shellfish->ShellfishNo] = New<ShellfishData>(shellfish);
}

void SetAnimalData(List<Ref<Orvo::Animal>> animals) {
    // Animals are replaced in the same way as shellfish, but each is checked against its own row.
    for (auto& animal : OrEmpty(animals))
        if (ExpectedRow<Blueprint::Animal>(animal->AnimalRef, "AnimalRef is null: "))
            DataManager::Instance().Animals[animal->AnimalNo] = New<AnimalData>(animal);
}

void SetFlowerData(Ref<Orvo::FlowerInfo> info, List<Ref<Orvo::FlowerSeed>> seeds, List<Ref<Orvo::FlowerSlot>> slots) {
    // Seeds and slots are used only together with the info; without it they are ignored and the
    // present flower data stays.
    if (info) DataManager::Instance().NewTownflower(New<TownFlowerData>(info, seeds, slots));
}

void SetRaftData(Ref<Orvo::Raft> raft) {
    // Without a raft in the bag, the data keeps what it had. Otherwise the initial state is set on
    // the raft that NewRaft returns.
    if (raft) DataManager::Instance().NewRaft(raft)->SetInitialRaftState();
}

void SetBoatData(List<Ref<Orvo::Boat>> boats) {
    // A null list means no news about boats, so BoatUpdatedAt stays as it was. An empty list does
    // count as an update and sets the time, although no boat changes.
    if (!boats) return;
    auto& data = DataManager::Instance();
    // Boats are stored under their BoatRef and not under a number of their own, so there is one
    // per row and a later record replaces an earlier one.
    for (auto& boat : boats) data.Boats[boat->BoatRef] = New<BoatData>(boat);
    // Comes after the loop, so that whoever is notified finds the new boats in place.
    data.BoatUpdatedAt.SetAndNotify(LocalClock::Now());
}
}
