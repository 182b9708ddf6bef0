/*
 * Creates the characters, creatures and other things in the town, and gives them back to their
 * pools. A create function chooses a pool, a bundle type, a bundle number and a pool key, then
 * leaves the work to CreateTemplateInstance or its asynchronous twin. The key is a row's ID or the
 * hash of a model's name. A destroy function must name the same pool and lead to the same key, or
 * later create calls won't find the object again.
 */
#include "characters/looks/equipment_item.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/resources/model_ref.h"
#include "core/resources/resource_helper.h"
#include "engine/object/template.h"

namespace ResourceHelper {
// ---- characters

Object CreateDefaultCharacterPart(Blueprint::Gender gender) {
    // The gender's number is the key here, while the other parts in this pool go by the hash of
    // their names. DestroyDefaultCharacterPart has to convert the gender in the same way.
    return CreateTemplateInstance(
        E_POOL_TYPE::CharacterPart, E_BUNDLE_TYPE::CharacterEquipment, -1, uint32_t(gender), "+Character", nullptr);
}

void DestroyDefaultCharacterPart(Blueprint::Gender gender, Object obj) {
    FreePool(E_POOL_TYPE::CharacterPart, uint32_t(gender), obj);
}

// Hair and faces have bundles of their own; parts for every other socket are in those for
// equipment. The functions below share this choice, so a part is checked, loaded and created from
// the same place.
static E_BUNDLE_TYPE BundleOf(EquipmentSocket socket) {
    if (socket == EquipmentSocket::Hair) return E_BUNDLE_TYPE::CharacterHairParts;
    if (socket == EquipmentSocket::Face) return E_BUNDLE_TYPE::CharacterFaceParts;
    return E_BUNDLE_TYPE::CharacterEquipment;
}

bool HasCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName) {
    auto bundle = BundleOf(equipmentItem->Socket);
    // Contains is false for built-in assets, so these are tried second, by loading the template.
    // The leading :: is needed because this namespace has a LoadTemplate of its own, which would
    // hide the global one. Template::Kind keeps an image with the same name from counting as a
    // part.
    return GetAssetBundleLoader()->Contains(bundle, equipmentItem->BundleNumber, resName, Template::Kind) ||
           ::LoadTemplate(resName);
}

// Returns only the template: no object is created and the pool isn't touched.
Ref<Template> LoadCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName) {
    return LoadTemplate(BundleOf(equipmentItem->Socket), equipmentItem->BundleNumber, resName);
}

// The key comes from the name alone, not from the socket or the bundle number. Items that use the
// same part name share their pooled objects, so one name must stand for one model.
Object CreateCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName, Object parent) {
    return CreateTemplateInstance(E_POOL_TYPE::CharacterPart, BundleOf(equipmentItem->Socket),
        equipmentItem->BundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateCharacterPartAsync(
    Ref<EquipmentItem> equipmentItem, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(E_POOL_TYPE::CharacterPart, BundleOf(equipmentItem->Socket),
        equipmentItem->BundleNumber, GetResourceHash(resName), resName, parent, loadHandler);
}

// Takes the name, whereas the create functions pass its hash. It must be exactly the resName used
// at creation.
void DestroyCharacterPart(const std::string& resName, Object obj) {
    FreePool(E_POOL_TYPE::CharacterPart, resName, obj);
}

Object CreateCreature(int bundleNumber, const std::string& resName) { // CreatureController sets its parent
    // The pool is asked by name first, because the call below passes 0, which stands for no key.
    // Creatures still get into the pool under their names, through DestroyCreature.
    if (auto creature = LoadPool(E_POOL_TYPE::Creature, resName)) return creature;
    return CreateTemplateInstance(E_POOL_TYPE::Creature, E_BUNDLE_TYPE::Animal, bundleNumber, 0, resName, nullptr);
}

void DestroyCreature(const std::string& resName, Object obj) { FreePool(E_POOL_TYPE::Creature, resName, obj); }

// ---- other things in the town
// These things are identified by the ID of their row or, if several rows share a model, by the model's name.

using namespace ModelKinds;

// Takes the pool and the bundles from one ModelKind, so that they always belong together. The
// caller decides whether `key` is a row's ID or a name's hash, and the destroy function for that
// kind has to follow.
static Object Create(ModelKind kind, int bundleNumber, uint32_t key, const std::string& resName, Object parent) {
    return CreateTemplateInstance(kind.pool, kind.bundles, bundleNumber, key, resName, parent);
}

static int64_t CreateAsync(ModelKind kind, int bundleNumber, uint32_t key, const std::string& resName, Object parent,
    LoadHandler loadHandler) {
    return CreateTemplateInstanceAsync(kind.pool, kind.bundles, bundleNumber, key, resName, parent, loadHandler);
}

// IDs are converted to uint32_t both here and in DestroyAnimal, so even a negative one gives the
// same key twice: -1 becomes 4294967295. An animal with the ID 0 isn't pooled.
Object CreateAnimal(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(animal, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateAnimalAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(animal, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyAnimal(int refID, Object obj) { FreePool(animal.pool, uint32_t(refID), obj); }

Object CreateFish(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(fish, bundleNumber, uint32_t(refID), resName, parent);
}

void DestroyFish(int refID, Object obj) { FreePool(fish.pool, uint32_t(refID), obj); }

Object CreateWildObject(int bundleNumber, const std::string& resName, Object parent) {
    return Create(wildObject, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateWildObjectAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(wildObject, bundleNumber, GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyWildObject(const std::string& resName, Object obj) { FreePool(wildObject.pool, resName, obj); }

Object CreateSite(int refID, const std::string& resName, Object parent) {
    return Create(site, -1, uint32_t(refID), resName, parent);
}

int64_t CreateSiteAsync(int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(site, -1, uint32_t(refID), resName, parent, loadHandler);
}

void DestroySite(int refID, Object obj) { FreePool(site.pool, uint32_t(refID), obj); }

Object CreateTree(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(tree, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateTreeAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(tree, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyTree(int refID, Object obj) { FreePool(tree.pool, uint32_t(refID), obj); }

// The ID alone is the key. Two farms with the same resName but the IDs 3 and 4 don't share pooled
// objects.
Object CreateFarm(int refID, const std::string& resName, Object parent) {
    return Create(farm, -1, uint32_t(refID), resName, parent);
}

void DestroyFarm(int refID, Object obj) { FreePool(farm.pool, uint32_t(refID), obj); }

Object CreateCrop(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(crop, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateCropAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(crop, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyCrop(int refID, Object obj) { FreePool(crop.pool, uint32_t(refID), obj); }

Object CreateRanch(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(ranch, bundleNumber, uint32_t(refID), resName, parent);
}

void DestroyRanch(int refID, Object obj) { FreePool(ranch.pool, uint32_t(refID), obj); }

Object CreateFactory(int bundleNumber, const std::string& resName, Object parent) {
    return Create(factory, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateFactoryAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(factory, bundleNumber, GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyFactory(const std::string& resName, Object obj) { FreePool(factory.pool, resName, obj); }

Object CreateFloorTile(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(floorTile, bundleNumber, uint32_t(refID), resName, parent);
}

// The key is the hash of resName, although DestroyFieldDeco takes an ID. That function gets the
// name back from the object.
Object CreateFieldDeco(int bundleNumber, const std::string& resName, Object parent) {
    return Create(fieldDeco, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateFieldDecoAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(fieldDeco, bundleNumber, GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyFieldDeco(int refID, Object obj) { // refID 0: the decoration isn't pooled
    // A nonzero refID only says that the object may be pooled. The key is the object's name, which
    // must still be the resName it was created with. With refID 12, an object named Bench is
    // stored under Bench; with refID 0, the name passed is empty. Null is ruled out first because
    // the name is read from the object.
    if (obj) FreePool(fieldDeco.pool, refID ? obj->name : "", obj);
}

Object CreateFurniture(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(furniture, bundleNumber, uint32_t(refID), resName, parent);
}

void DestroyFurniture(int refID, Object obj) { FreePool(furniture.pool, uint32_t(refID), obj); }

Object CreateBuilding(int bundleNumber, const std::string& resName, Object parent) {
    return Create(building, bundleNumber, GetResourceHash(resName), resName, parent);
}

int64_t CreateBuildingAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(building, bundleNumber, GetResourceHash(resName), resName, parent, loadHandler);
}

void DestroyBuilding(const std::string& resName, Object obj) { FreePool(building.pool, resName, obj); }

Object CreateInterior(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(interior, bundleNumber, uint32_t(refID), resName, parent);
}

Object CreateScaffolding(int bundleNumber, int refID, const std::string& resName, Object parent) {
    return Create(scaffolding, bundleNumber, uint32_t(refID), resName, parent);
}

int64_t CreateScaffoldingAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler) {
    return CreateAsync(scaffolding, bundleNumber, uint32_t(refID), resName, parent, loadHandler);
}

void DestroyScaffolding(int refID, Object obj) { FreePool(scaffolding.pool, uint32_t(refID), obj); }

// This function and the four after it pass the same kind and the bundle number 0, so they share
// one pool. Only the ID keeps a letter apart from a package there, so one ID must not stand for
// two models.
Object CreateLetter(int refID, const std::string& resName, Object parent) {
    return Create(smallThing, 0, uint32_t(refID), resName, parent);
}

Object CreatePackage(int refID, const std::string& resName, Object parent) {
    return Create(smallThing, 0, uint32_t(refID), resName, parent);
}

Object CreatePosy(int refID, const std::string& resName, Object parent) {
    return Create(smallThing, 0, uint32_t(refID), resName, parent);
}

Object CreateDailyGift(int refID, const std::string& resName, Object parent) {
    return Create(smallThing, 0, uint32_t(refID), resName, parent);
}

Object CreateTreasureBox(int refID, const std::string& resName, Object parent) {
    return Create(smallThing, 0, uint32_t(refID), resName, parent);
}
}
