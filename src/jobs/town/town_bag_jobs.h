// Fills DataManager with the things of a town, from the server's records. Nothing is shown here.
// An absent list or record does nothing. A thing without a place, or whose row the tables lack, is left out with an error
// in the log. What a change adds is filled by the same functions; the change then sets its BuildState:
//   SetFacilityData({record});
#pragma once
#include "protocol/names.h"

class RanchData;

namespace Jobs {
void SetDataFromTownBag(const Orvo::TownBag& bag); // all of the following; DataManager has the town already

// A building that is there already is filled again.
void SetHouseData(Ref<Orvo::House> house);
void SetShopData(List<Ref<Orvo::Shop>> shops);
void SetWarehouseData(List<Ref<Orvo::WareHouse>> warehouses);
void SetSlotBuildingData(List<Ref<Orvo::SlotBuilding>> buildings);
void SetAquariumData(Ref<Orvo::Aquarium> aquarium);
void SetBeautyShopData(Ref<Orvo::BeautyShop> shop);
void SetLaboratoryData(Ref<Orvo::Laboratory> laboratory);
void SetCraftShopData(Ref<Orvo::CraftShop> shop);

// A record whose number is taken is passed over.
void SetFarmData(List<Ref<Orvo::Farm>> farms);
void SetRanchAndLivestockData(List<Ref<Orvo::Ranch>> ranches);
void SetFactorySkinData(List<Ref<Orvo::FactorySkin>> factorySkins); // and the default skins; before the factories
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

// These take the place of what is there.
void SetShellfishData(List<Ref<Orvo::Shellfish>> shellfishes);
void SettleLivestock(RanchData& ranch, const Orvo::Livestock& animal);
void SetAnimalData(List<Ref<Orvo::Animal>> animals);
void SetFlowerData(Ref<Orvo::FlowerInfo> info, List<Ref<Orvo::FlowerSeed>> seeds, List<Ref<Orvo::FlowerSlot>> slots);
void SetRaftData(Ref<Orvo::Raft> raft);
void SetBoatData(List<Ref<Orvo::Boat>> boats);
}
