// Fills DataManager with the objects of a town, from the server's records. This doesn't show anything. Null lists and
// records are ignored. Objects without a position, or without a row in the tables, are left out with an error in the
// log. The change jobs add new objects with the same functions, and then set BuildState if an object has one:
//   SetFacilityData({record});
#pragma once
#include "protocol/names.h"

class RanchData;

namespace Jobs {
void SetDataFromTownBag(const Orvo::TownBag& bag); // calls all of the following; DataManager must already have the town

// If a building already exists, it is updated.
void SetHouseData(Ref<Orvo::House> house);
void SetShopData(List<Ref<Orvo::Shop>> shops);
void SetWarehouseData(List<Ref<Orvo::WareHouse>> warehouses);
void SetSlotBuildingData(List<Ref<Orvo::SlotBuilding>> buildings);
void SetAquariumData(Ref<Orvo::Aquarium> aquarium);
void SetBeautyShopData(Ref<Orvo::BeautyShop> shop);
void SetLaboratoryData(Ref<Orvo::Laboratory> laboratory);
void SetCraftShopData(Ref<Orvo::CraftShop> shop);

// These ignore records whose number is already in use.
void SetFarmData(List<Ref<Orvo::Farm>> farms);
void SetRanchAndLivestockData(List<Ref<Orvo::Ranch>> ranches);
// Also adds the default skins. Call this before SetFactoryData.
void SetFactorySkinData(List<Ref<Orvo::FactorySkin>> factorySkins);
void SetFactoryData(List<Ref<Orvo::Factory>> factories);
void SetSpecialtyMakerData(List<Ref<Orvo::SpecialtyMaker>> makers);
void SetFieldDecoData(List<Ref<Orvo::FieldDeco>> fieldDecos);
void SetTreeData(List<Ref<Orvo::Tree>> trees);
void SetFacilityData(List<Ref<Orvo::Facility>> facilities);
void SetNamePlateData(List<Ref<Orvo::NamePlate>> namePlates);
void SetLetterData(List<Ref<Orvo::Letter>> letters);
void SetPackageData(List<Ref<Orvo::Package>> packages);
void SetPosyData(List<Ref<Orvo::Posy>> posies);
void SetFriendGiftData(List<Ref<Orvo::FriendGift>> gifts);
void SetArtifactMixer(List<Ref<Orvo::ArtifactMixer>> artifactMixerList);

// These replace existing entries.
void SetShellfishData(List<Ref<Orvo::Shellfish>> shellfishes);
void AddToRanch(RanchData& ranch, const Orvo::Livestock& animal); // only for an animal that the ranch doesn't have yet
void SetAnimalData(List<Ref<Orvo::Animal>> animals);
void SetFlowerData(Ref<Orvo::FlowerInfo> info, List<Ref<Orvo::FlowerSeed>> seeds, List<Ref<Orvo::FlowerSlot>> slots);
void SetRaftData(Ref<Orvo::Raft> raft);
void SetBoatData(List<Ref<Orvo::Boat>> boats);
}
