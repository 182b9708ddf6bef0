#include "characters/equipment_item.h"
#include "core/resources/resource_helper.h"

namespace ResourceHelper {
// ---- characters

Object CreateDefaultCharacterPart(Blueprint::Gender gender) {
    return CreateTemplateInstance(
        E_POOL_TYPE::CharacterPart, E_BUNDLE_TYPE::CharacterEquipment, -1, uint32_t(gender), "+Character", nullptr);
}

void DestroyDefaultCharacterPart(Blueprint::Gender gender, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::CharacterPart, uint32_t(gender), obj);
}

static E_BUNDLE_TYPE BundleOf(EquipmentSocket socket) {
    if (socket == EquipmentSocket::Hair) return E_BUNDLE_TYPE::CharacterHairParts;
    if (socket == EquipmentSocket::Face) return E_BUNDLE_TYPE::CharacterFaceParts;
    return E_BUNDLE_TYPE::CharacterEquipment;
}

Object CreateCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::CharacterPart, BundleOf(equipmentItem->Socket),
        equipmentItem->BundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateCharacterPartAsync(
    Ref<EquipmentItem> equipmentItem, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(E_POOL_TYPE::CharacterPart, BundleOf(equipmentItem->Socket),
        equipmentItem->BundleNumber, GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyCharacterPart(const std::string& resName, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::CharacterPart, resName, obj);
}

Object CreateCreature(int bundleNumber, const std::string& resName) { // where it stands is its own affair
    if (auto creature = LoadPool(E_POOL_TYPE::Creature, resName)) return creature;
    return CreateTemplateInstance(E_POOL_TYPE::Creature, E_BUNDLE_TYPE::Animal, bundleNumber, 0, resName, nullptr);
}

void DestroyCreature(const std::string& resName, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Creature, resName, obj);
}

// ---- the rest of the town

Object CreateAnimal(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Animal, E_BUNDLE_TYPE::Animal, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateAnimalAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(
        E_POOL_TYPE::Animal, E_BUNDLE_TYPE::Animal, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyAnimal(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Animal, uint32_t(refID), obj);
}

Object CreateFish(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Fish, E_BUNDLE_TYPE::Animal, bundleNumber, uint32_t(refID), resName, parent);
}

void DestroyFish(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Fish, uint32_t(refID), obj);
}

Object CreateWildObject(int bundleNumber, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::WildObject, E_BUNDLE_TYPE::Prop, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateWildObjectAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(E_POOL_TYPE::WildObject, E_BUNDLE_TYPE::Prop, bundleNumber,
        GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyWildObject(const std::string& resName, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::WildObject, resName, obj);
}

Object CreateSite(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Site, E_BUNDLE_TYPE::Prop, -1, uint32_t(refID), resName, parent);
}

int64_t CreateSiteAsync(int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(
        E_POOL_TYPE::Site, E_BUNDLE_TYPE::Prop, -1, uint32_t(refID), resName, parent, loadHandler);
}

void DestroySite(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Site, uint32_t(refID), obj);
}

Object CreateTree(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Tree, E_BUNDLE_TYPE::Prop, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateTreeAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(
        E_POOL_TYPE::Tree, E_BUNDLE_TYPE::Prop, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyTree(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Tree, uint32_t(refID), obj);
}

Object CreateFarm(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Farm, E_BUNDLE_TYPE::Prop, -1, uint32_t(refID), resName, parent);
}

void DestroyFarm(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Farm, uint32_t(refID), obj);
}

Object CreateCrop(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Crop, E_BUNDLE_TYPE::Prop, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateCropAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(
        E_POOL_TYPE::Crop, E_BUNDLE_TYPE::Prop, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyCrop(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Crop, uint32_t(refID), obj);
}

Object CreateRanch(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Ranch, E_BUNDLE_TYPE::Prop, bundleNumber, uint32_t(refID), resName, parent);
}

void DestroyRanch(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Ranch, uint32_t(refID), obj);
}

Object CreateFactory(int bundleNumber, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Factory, E_BUNDLE_TYPE::Factory, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateFactoryAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(E_POOL_TYPE::Factory, E_BUNDLE_TYPE::Factory, bundleNumber,
        GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyFactory(const std::string& resName, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Factory, resName, obj);
}

Object CreateFloorTile(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::FloorTile, E_BUNDLE_TYPE::FieldDeco, bundleNumber, uint32_t(refID), resName, parent);
}

Object CreateFieldDeco(int bundleNumber, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Prop, E_BUNDLE_TYPE::FieldDeco, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateFieldDecoAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(E_POOL_TYPE::Prop, E_BUNDLE_TYPE::FieldDeco, bundleNumber,
        GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyFieldDeco(int refID, Object obj) { // they are kept by name: one model serves several rows
    if (obj) FreePool(E_POOL_TYPE::Prop, refID ? GetResourceHash(obj->name) : 0, obj);
}

Object CreateFurniture(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Furniture, bundleNumber, uint32_t(refID), resName, parent);
}

void DestroyFurniture(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Prop, uint32_t(refID), obj);
}

Object CreateBuilding(int bundleNumber, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Building, E_BUNDLE_TYPE::BuildingExterior, bundleNumber,
        GetResourceHash(resName), resName, parent);
}

int64_t CreateBuildingAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(E_POOL_TYPE::Building, E_BUNDLE_TYPE::BuildingExterior, bundleNumber,
        GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyBuilding(const std::string& resName, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Building, resName, obj);
}

Object CreateInterior(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Interior, E_BUNDLE_TYPE::Interior, bundleNumber, uint32_t(refID), resName, parent);
}

Object CreateScaffolding(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(
        E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Scaffolding, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateScaffoldingAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(
        E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Scaffolding, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyScaffolding(int refID, Object obj) {
    if (obj) FreePool(E_POOL_TYPE::Prop, uint32_t(refID), obj);
}

Object CreateLetter(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Prop, 0, uint32_t(refID), resName, parent);
}

Object CreatePackage(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Prop, 0, uint32_t(refID), resName, parent);
}

Object CreatePosy(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Prop, 0, uint32_t(refID), resName, parent);
}

Object CreateDailyGift(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Prop, 0, uint32_t(refID), resName, parent);
}

Object CreateTreasureBox(int refID, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Prop, 0, uint32_t(refID), resName, parent);
}
}
