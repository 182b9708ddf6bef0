/*
 * Converts the object lists of a preset into the records of a TownBag. GetNpcTown first marks the
 * bag as the NPC's town, then offers each collection to three functions, for lists, single
 * buildings and furnishings. These compare the collection's key and do nothing if it isn't theirs.
 * The Make functions build one record each, and Append skips those that return null. A House
 * collection must come before the furnishings in the preset, because it puts a new house into the
 * bag and whatever was added to the earlier one would be lost with it.
 */
#include "state/town/npc_town.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "foundation/log/log_channels.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "state/tables/presets.h"

namespace NpcTown {
using namespace Orvo;
using Object = CData::TownObjectData;
using Objects = List<Ref<Object>>;

// For timers that must not run out: the latest time a DateTime can hold.
static constexpr DateTime Never{DateTime::LastTick};
// For timers that must have run out already, as seen by the server clock.
static DateTime Yesterday() { return ServerClock->Now() - Days(1); }

// For kinds whose missing row is worth a warning. Other Make functions drop the object silently or
// don't check the row at all.
template<class R> static bool HasRowOrLog(const Object& object, std::string_view warning) {
    bool hasRow = bool(Row<R>(object.Ref));
    if (!hasRow) DCon::LogWarning("{0}{1}", warning, object.Ref);
    return hasRow;
}

template<class Thing> static Ref<Thing> NewPlacedAt(const Object& object) {
    auto thing = New<Thing>();
    thing->TownRef = GameConfig::Contents::TownRefID_Default;
    thing->Pos = object.Pos;
    // Not every record type has a Direction. The check happens at compile time, so one template
    // serves both sorts.
    if constexpr (requires { thing->Direction; }) thing->Direction = object.Direction;
    return thing;
}

// ---- the record of one object
// Each of these functions returns null if the object must be left out.
static Ref<Factory> MakeFactory(const Object& object) {
    auto product = New<FactoryProduct>();
    product->ItemRef = int32_t(object.SubData);
    // The product is on hold and its finish time doesn't come, so the factory keeps showing it as
    // unfinished.
    product->FinishAt = Never;
    product->State = FactoryProductState::Hold;
    auto factory = NewPlacedAt<Factory>(object);
    factory->FactoryNo = int32_t(object.Id);
    factory->FactoryRef = object.Ref;
    factory->State = FactoryState::Normal;
    factory->ProductList = {product};
    return factory;
}

static Ref<FieldDeco> MakeFieldDeco(const Object& object) {
    if (!Row<Blueprint::Artifact>(object.Ref)) return nullptr;
    auto deco = NewPlacedAt<FieldDeco>(object);
    deco->FieldDecoNo = int32_t(object.Id);
    deco->ArtifactRef = object.Ref;
    return deco;
}

static Ref<Facility> MakeFacility(const Object& object) {
    if (!Row<Blueprint::Facility>(object.Ref)) return nullptr;
    auto facility = NewPlacedAt<Facility>(object);
    facility->FacilityNo = int32_t(object.Id);
    facility->FacilityRef = object.Ref;
    // A time in the past, so that the facility doesn't count as still to be built.
    facility->BuildAt = ServerClock->Now() - Minutes(1);
    facility->State = FacilityState::Normal;
    return facility;
}

static Ref<Tree> MakeTree(const Object& object) {
    auto tree = NewPlacedAt<Tree>(object);
    tree->TreeNo = int32_t(object.Id);
    tree->TreeRef = object.Ref;
    tree->State = TreeState::Growing;
    // The tree is in the state Growing, but the time for its fruit has already passed.
    tree->FruitAt = Yesterday();
    return tree;
}

static Ref<Shop> MakeShop(const Object& object) {
    if (!Row<Blueprint::Shop>(object.Ref)) return nullptr;
    auto shop = NewPlacedAt<Shop>(object);
    shop->ShopNo = int32_t(object.Id);
    shop->ShopRef = object.Ref;
    return shop;
}

static Ref<Farm> MakeFarm(const Object& object) {
    auto farm = NewPlacedAt<Farm>(object);
    farm->FarmNo = int32_t(object.Id);
    farm->FarmRef = object.Ref;
    // For the object with Id 1, Ref 1009 and SubData 20101 this gives farm 1 of row 1009 with crop
    // 20101. GrowAt is a day ago, so the crop's growing time is over.
    farm->CropRef = int32_t(object.SubData);
    farm->GrowAt = Yesterday();
    return farm;
}

static Ref<Livestock> MakeLivestock(const Object& object) {
    auto animal = New<Livestock>();
    animal->LivestockNo = int16_t(object.Id);
    animal->LivestockRef = object.Ref;
    // An animal has no position of its own here. It belongs to the ranch whose Id is in SubData,
    // and its ProduceAt doesn't come.
    animal->RanchNo = int32_t(object.SubData);
    animal->ProduceAt = Never;
    return animal;
}

static Ref<Ranch> MakeRanch(const Object& object, Ref<CData::TownObjectCollection> livestock) {
    auto ranch = NewPlacedAt<Ranch>(object);
    ranch->RanchNo = int32_t(object.Id);
    ranch->RanchRef = object.Ref;
    ranch->State = RanchState::Normal;
    // Without a livestock collection the ranch keeps the default LivestockList. With one it gets a
    // list of its own, even if no animal matches.
    if (!livestock) return ranch;
    ranch->LivestockList = New<List<Ref<Livestock>>>();
    // Goes through all animals for each ranch and takes those that name it: ranch 3 gets the
    // animals with a SubData of 3. An animal whose SubData matches no ranch doesn't get into the
    // bag.
    for (auto& animal : OrEmpty(livestock->Objects))
        if (animal->SubData == object.Id) ranch->LivestockList.push_back(MakeLivestock(*animal));
    return ranch;
}

static Ref<SlotBuilding> MakeSlotBuilding(const Object& object) {
    if (!HasRowOrLog<Blueprint::SlotBuilding>(object, "SlotBuilding is invalid. SlotBuildingRef:")) return nullptr;
    // Made without NewPlacedAt, so the record gets neither a town nor a position from the preset.
    auto building = New<SlotBuilding>();
    building->SlotBuildingNo = int32_t(object.Id);
    building->SlotBuildingRef = object.Ref;
    building->State = SlotBuildingState::Normal;
    return building;
}

static Ref<WareHouse> MakeWareHouse(const Object& object) {
    auto store = NewPlacedAt<WareHouse>(object);
    store->WareHouseNo = int32_t(object.Id);
    store->WareHouseRef = object.Ref;
    return store;
}

static Ref<SpecialtyMaker> MakeSpecialtyMaker(const Object& object) {
    if (!HasRowOrLog<Blueprint::Specialty>(object, "Specialty is invalid. SpecialtyRef:")) return nullptr;
    auto maker = NewPlacedAt<SpecialtyMaker>(object);
    maker->SpecialtyMakerNo = int32_t(object.Id);
    maker->SpecialtyRef = object.Ref;
    return maker;
}

static Ref<NamePlate> MakeNamePlate(const Object& object) {
    if (!HasRowOrLog<Blueprint::Artifact>(object, "ArtifactRef is invalid. ArtifactRef :")) return nullptr;
    auto plate = NewPlacedAt<NamePlate>(object);
    plate->NamePlateNo = int32_t(object.Id);
    plate->ArtifactRef = object.Ref;
    plate->Text = object.TextData;
    return plate;
}

static Ref<DecoItem> MakeDecoItem(const Object& object) {
    // X and Y are read from Pos below, so an object without a position can't become a record.
    if (!object.Pos) return nullptr;
    auto item = New<DecoItem>();
    item->ItemNo = int32_t(object.Id);
    item->ItemRef = object.Ref;
    // A piece of furniture needs three coordinates, so it gets a new position instead of the
    // preset's. The height comes from SubData.
    item->Pos = New<GrPos3>();
    item->Pos->X = object.Pos->X;
    item->Pos->Y = object.Pos->Y;
    item->Pos->Z = int16_t(object.SubData);
    item->Direction = object.Direction;
    return item;
}

template<class Surface> static Ref<Surface> MakeSurface(const Object& object) {
    auto surface = New<Surface>();
    // For floors, wallpapers and partitions the Id is the number of the slot in the room, not the
    // number of an object.
    surface->SlotNo = int16_t(object.Id);
    surface->FurnitureRef = object.Ref;
    return surface;
}

// The pointer to member tells the template which field takes the row's ID, for example HouseRef or
// AquariumRef. The object's Id isn't used, as the bag holds just one building of each such kind.
template<class Building> static Ref<Building> MakeBuilding(const Object& object, int32_t Building::* rowID) {
    auto building = NewPlacedAt<Building>(object);
    (*building).*rowID = object.Ref;
    if constexpr (requires { building->State; }) building->State = decltype(building->State)::Normal;
    return building;
}

// ---- lists of records
template<class Thing, class Make> static void Append(List<Ref<Thing>>& things, Objects objects, Make make) {
    // A null list becomes an empty one, so that push_back works. Records already in the list stay
    // in front of the new ones.
    things = OrEmpty(things);
    for (auto& object : objects)
        if (auto thing = make(*object)) things.push_back(thing);
}

template<class Thing, class Make> static void Replace(List<Ref<Thing>>& things, Objects objects, Make make) {
    // Lets go of the old list instead of clearing it, so another holder of that list keeps its
    // contents. If there are no objects, the bag ends up with an empty list, not null.
    things = nullptr;
    Append(things, objects, make);
}

// There is no branch for "Livestock", since animals enter the bag only through their ranch.
static void ApplyThings(
    TownBag& bag, std::string_view key, Objects objects, Ref<CData::TownObjectCollection> livestock) {
    if (key == "Factory") Replace(bag.FactoryList, objects, MakeFactory);
    if (key == "FieldDeco") Replace(bag.FieldDecoList, objects, MakeFieldDeco);
    if (key == "Facility") Replace(bag.FacilityList, objects, MakeFacility);
    if (key == "Tree") Replace(bag.TreeList, objects, MakeTree);
    if (key == "Shop") Replace(bag.ShopList, objects, MakeShop);
    if (key == "Farm") Replace(bag.FarmList, objects, MakeFarm);
    if (key == "Ranch") Replace(bag.RanchList, objects, [&](auto& object) { return MakeRanch(object, livestock); });
    if (key == "SlotBuilding") Replace(bag.SlotBuildingList, objects, MakeSlotBuilding);
    if (key == "WareHouse") Replace(bag.WareHouseList, objects, MakeWareHouse);
    if (key == "SpecialtyMaker") Replace(bag.SpecialtyMakerList, objects, MakeSpecialtyMaker);
    if (key == "NamePlate") Replace(bag.NamePlateList, objects, MakeNamePlate);
    if (key == "Site") {
        // Sites are plain row IDs, so they need no record and no Make function.
        bag.SiteList = New<List<int32_t>>();
        for (auto& object : objects) bag.SiteList.push_back(object->Ref);
    }
}

// The caller passes only the first object of a collection, so further ones are ignored. If a
// checked row is missing, the bag keeps the building it had.
static void ApplySingleBuilding(TownBag& bag, std::string_view key, const Object& object) {
    constexpr char invalid[] = "ShopRef is invalid. ShopRef:";
    if (key == "House") bag.House = MakeBuilding(object, &House::HouseRef);
    if (key == "Aquarium") bag.Aquarium = MakeBuilding(object, &Aquarium::AquariumRef);
    if (key == "BeautyShop" && HasRowOrLog<Blueprint::BeautyShop>(object, invalid))
        bag.BeautyShop = MakeBuilding(object, &BeautyShop::BeautyShopRef);
    if (key == "CraftShop" && HasRowOrLog<Blueprint::CraftShop>(object, invalid))
        bag.CraftShop = MakeBuilding(object, &CraftShop::CraftShopRef);
    if (key == "Laboratory" && HasRowOrLog<Blueprint::Laboratory>(object, invalid))
        bag.Laboratory = MakeBuilding(object, &Laboratory::LaboratoryRef);
}

// Appends where ApplyThings replaces, so furnishings already in the house stay.
static void ApplyFurnishing(House& house, std::string_view key, Objects objects) {
    if (key == "HouseDeco") Append(house.DecoItemList, objects, MakeDecoItem);
    if (key == "Linoleum") Append(house.LinoleumList, objects, MakeSurface<Linoleum>);
    if (key == "WallPaper") Append(house.WallPaperList, objects, MakeSurface<WallPaper>);
    if (key == "Partition") Append(house.PartitionList, objects, MakeSurface<Partition>);
}

static void HandOverToNpc(TownBag& bag, const std::string& presetName) {
    bag.Relation = TownRelation::NpcTown;
    // A resident who is already in the bag is kept and only the fields below are overwritten. The
    // nickname stays too if the owner has no row.
    bag.Resident = OrNew(bag.Resident);
    bag.Resident->AvatarId = GameConfig::Contents::NpcTownID;
    bag.Resident->LevelPoint = GameConfig::Contents::NpcTownOwnerLevel;
    if (auto owner = Row<Blueprint::Npc>(GameConfig::Contents::NpcTownOwnerRefID)) bag.Resident->Nickname = owner->Name;
    // An empty name and "Zodu" leave TownName as it is. Another name, say "Winter", is passed to
    // the UI string, whose text becomes the town's name.
    bool isEventTown = !presetName.empty() && presetName != "Zodu";
    if (isEventTown) bag.TownName = StringUtil::GetUIString("Zodutown_Event_01", presetName);
}
}

// The preset is loaded before the other overload starts, so a failure to load comes before the
// first change to the bag.
void DataHelper::GetNpcTown(Ref<Orvo::TownBag> townBag) { GetNpcTown(townBag, *Presets::LoadNpcTown()); }

void DataHelper::GetNpcTown(Ref<Orvo::TownBag> townBag, const CData::NpcTownData& preset) {
    NpcTown::HandOverToNpc(*townBag, preset.Name);
    // Looked up before the loop, because the ranches need the animals and may come earlier in the
    // preset than they do.
    auto livestock = FindBy(preset.ObjectCollections, &CData::TownObjectCollection::Key, "Livestock");
    for (auto& collection : OrEmpty(preset.ObjectCollections)) {
        auto objects = collection->Objects;
        // A null list leaves the bag's objects of this kind alone, while an empty one removes them
        // through Replace.
        if (!objects) continue;
        NpcTown::ApplyThings(*townBag, collection->Key, objects, livestock);
        // front() must not be called on an empty list.
        if (!objects.empty()) NpcTown::ApplySingleBuilding(*townBag, collection->Key, *objects.front());
        // Tested on each pass, because the house may come from the bag or have been made by the
        // line above.
        if (townBag->House) NpcTown::ApplyFurnishing(*townBag->House, collection->Key, objects);
    }
}
