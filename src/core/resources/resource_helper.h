// Loads assets and creates scene objects from them. An asset is identified by its bundle's kind, its bundle's number
// (0 or -1 if the bundle has none) and a name. If the bundle doesn't contain it, a built-in asset is used.
//   auto lamp = ResourceHelper::CreateFurniture(row->BundleNumber, row->ID, row->Name, parent);
//   ResourceHelper::DestroyFurniture(row->ID, lamp);      // kept in the pool for the next lamp of this kind
//   icon->texture = ResourceHelper::GetStuffIconTextureById(itemRefID);
#pragma once
#include "core/assets/bundle_type.h"
#include "core/resources/object_pool_manager.h"
#include "engine/assets/asset_bundle.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

class AssetBundleLoader;
class ClipPlayer;
struct EquipmentItem;
struct Template;
namespace gfx {
class Image;
class SpriteAtlas;
}

namespace ResourceHelper {
using Picture = Ref<gfx::Image>;
using Object = Ptr<SceneObject>;
using LoadHandler = Ref<GOAction<Object>>; // called with the new object

void Initialize(); // creates the asset bundle loader and the object pools, if they don't exist
void Uninitialize();
Ptr<AssetBundleLoader> GetAssetBundleLoader();
void SetAssetBundleUrls(std::vector<std::string> assetAddrs);
void SetBlueprintsUrls(std::vector<std::string> blueprintsAddrs);
bool IsFullAssetsLoaded();

// ---- assets
// A missing asset is returned as null.
Ref<Obj> Load(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind);
template<class T> Ref<T> Load(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName) {
    return As<T>(Load(bundleType, bundleNumber, resourceName, T::Kind));
}
Ref<AssetRequest> LoadAsync(
    E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, const AssetKind& kind);
template<class T>
Ref<AssetRequest> LoadAsync(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName) {
    return LoadAsync(bundleType, bundleNumber, resourceName, T::Kind);
}
std::vector<Ref<Obj>> LoadAll(E_BUNDLE_TYPE bundleType, const std::string& resourcePath, const AssetKind& kind);
int GetBundleNumber(E_BUNDLE_TYPE bundleType, const std::string& resourceName);             // 9999: not found
bool Contains(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName); // false for built-in assets
void UnloadAll(E_BUNDLE_TYPE bundleType, int bundleNumber);                                 // assets in use stay valid
void UnloadUnusedAssets(bool forced); // forced: immediately; otherwise only if memory use has grown

// ---- scene objects without a pool
// The objects are created at the position of their parent, or at the scene's root.
Ref<Template> LoadTemplate(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName);
Object SpawnTemplate(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, Object parent);
Object SpawnTemplate(E_BUNDLE_TYPE bundleType, const std::string& resourceName, Object parent);
int64_t SpawnTemplateAsync(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resourceName, Object parent,
    Action<Object> loadHandler); // returns an ID for ResourceManager::CancelAsyncOperation; 0: nothing to cancel

// ---- pools
// An object is stored under the ID of its row or under its name. With 0 or an empty name, it isn't stored.
uint32_t GetResourceHash(const std::string& resName);
bool ContainsInPool(E_POOL_TYPE poolType, uint32_t refID);
Object LoadPool(E_POOL_TYPE poolType, uint32_t refID);
Object LoadPool(E_POOL_TYPE poolType, const std::string& resName);
void FreePool(E_POOL_TYPE poolType, uint32_t refID, Object obj);
void FreePool(E_POOL_TYPE poolType, const std::string& resName, Object obj);
void CompactObjectPool(bool trashAll = false);
void ScheduledCompactObjectPool();
void StopObjectPooling();
bool IsObjectPoolingActive();
void PrintObjectPoolStats();

// These take the object from the pool, or create it. An object without its own model gets a simple one of its kind.
Object CreateTemplateInstance(E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, uint32_t refID,
    const std::string& resName, Object parent);
int64_t CreateTemplateInstanceAsync(E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, uint32_t refID,
    const std::string& resName, Object parent, LoadHandler loadHandler); // returns an ID, like SpawnTemplateAsync

// ---- the things in the town
Object CreateDefaultCharacterPart(Blueprint::Gender gender);
void DestroyDefaultCharacterPart(Blueprint::Gender gender, Object obj);
bool HasCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName);
Ref<Template> LoadCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName); // null: no such part
Object CreateCharacterPart(Ref<EquipmentItem> equipmentItem, const std::string& resName, Object parent);
int64_t CreateCharacterPartAsync(
    Ref<EquipmentItem> equipmentItem, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyCharacterPart(const std::string& resName, Object obj);
Object CreateCreature(int bundleNumber, const std::string& resName);
void DestroyCreature(const std::string& resName, Object obj);
Object CreateAnimal(int bundleNumber, int refID, const std::string& resName, Object parent);
int64_t CreateAnimalAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyAnimal(int refID, Object obj);
Object CreateFish(int bundleNumber, int refID, const std::string& resName, Object parent);
void DestroyFish(int refID, Object obj);
Object CreateWildObject(int bundleNumber, const std::string& resName, Object parent);
int64_t CreateWildObjectAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyWildObject(const std::string& resName, Object obj);
Object CreateSite(int refID, const std::string& resName, Object parent);
int64_t CreateSiteAsync(int refID, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroySite(int refID, Object obj);
Object CreateTree(int bundleNumber, int refID, const std::string& resName, Object parent);
int64_t CreateTreeAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyTree(int refID, Object obj);
Object CreateFarm(int refID, const std::string& resName, Object parent);
void DestroyFarm(int refID, Object obj);
Object CreateCrop(int bundleNumber, int refID, const std::string& resName, Object parent);
int64_t CreateCropAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyCrop(int refID, Object obj);
Object CreateRanch(int bundleNumber, int refID, const std::string& resName, Object parent);
void DestroyRanch(int refID, Object obj);
Object CreateFactory(int bundleNumber, const std::string& resName, Object parent);
int64_t CreateFactoryAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyFactory(const std::string& resName, Object obj);
Object CreateFloorTile(int bundleNumber, int refID, const std::string& resName, Object parent);
Object CreateFieldDeco(int bundleNumber, const std::string& resName, Object parent);
int64_t CreateFieldDecoAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyFieldDeco(int refID, Object obj);
Object CreateFurniture(int bundleNumber, int refID, const std::string& resName, Object parent);
void DestroyFurniture(int refID, Object obj);
Object CreateBuilding(int bundleNumber, const std::string& resName, Object parent);
int64_t CreateBuildingAsync(int bundleNumber, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyBuilding(const std::string& resName, Object obj);
Object CreateInterior(int bundleNumber, int refID, const std::string& resName, Object parent);
Object CreateScaffolding(int bundleNumber, int refID, const std::string& resName, Object parent);
int64_t CreateScaffoldingAsync(
    int bundleNumber, int refID, const std::string& resName, Object parent, LoadHandler loadHandler);
void DestroyScaffolding(int refID, Object obj);
Object CreateLetter(int refID, const std::string& resName, Object parent);
Object CreatePackage(int refID, const std::string& resName, Object parent);
Object CreatePosy(int refID, const std::string& resName, Object parent);
Object CreateDailyGift(int refID, const std::string& resName, Object parent);
Object CreateTreasureBox(int refID, const std::string& resName, Object parent);

// ---- images
// These return null if there is no such image.
Picture GetHeadImageFrameTexture(const std::string& textureName);
Picture GetHeadImageFrameTexture(int id);
Picture GetEmotionTexture(const std::string& textureName);
Picture GetEmotionSprite(const std::string& textureName);
Picture GetActionButtonTexture(const std::string& textureName);
Picture GetMiscTexture(const std::string& textureName);
Picture GetQuestInfoTexture(const std::string& textureName);
Picture GetBingoIconTexture(const std::string& textureName);
Picture GetDwellerIconTexture(const std::string& textureName);
Picture GetNpcIconTexture(const std::string& textureName);
Picture Get3DCharacterBGTexture(const std::string& textureName);
Picture GetAchievementTexture(const std::string& textureName);
Picture GetMissionCenterTexture(const std::string& textureName);
Picture GetHeadTexture(const std::string& textureName);
Picture GetPropStoreThemeTexture(const std::string& textureName);
Picture GetPropThemeIconTexture(const std::string& textureName);
Picture GetSkillTexture(const std::string& textureName);
Picture GetFactorySkillTexture(const std::string& textureName);
Picture GetGuildRaceTexture(const std::string& textureName);
Picture GetGlobalEventTexture(const std::string& textureName);
Picture GetExcitingShotTexture(const std::string& texName);
Picture GetMultiTownTexture(const std::string& texName);
Picture GetFAQTexture(int bundleNumber, const std::string& textureName);
Picture GetEmblemFrameTexture(int frameRefID);
Picture GetEmblemMaskTexture(int frameRefID);
Picture GetEmblemPatternTexture(int patternRefID);
Picture GetEmblemBadgeTexture(int patternRefID);

// These return the icons of items, by the names and numbers in their rows. If there is no image, one is drawn.
Picture GetBuildingExteriorIconTextureByName(int bundleNumber, const std::string& itemName);
Picture GetPropIconTextureByName(int bundleNumber, const std::string& itemName);
Picture GetFieldDecoIconTextureByName(int bundleNumber, const std::string& itemName);
Picture GetFactoryIconTextureByName(int bundleNumber, const std::string& itemName);
Picture GetEquipmentIconTextureByName(int bundleNumber, const std::string& itemName);
Picture GetFurnitureIconTextureByName(int bundleNumber, const std::string& itemName);
Picture GetHairTexture(int bundleNumber, const std::string& textureName);
Picture GetFaceTexture(int bundleNumber, const std::string& textureName);
Picture GetFishIconTexture(const std::string& textureName);
Picture GetItemIconTextureByName(const std::string& itemName);
Picture GetEventTicketTexture(const std::string& itemName, int bundleNumber);

// These return the icon for a table row, or that of GetMissingItemIconTexture if there is no such row.
Picture GetMissingItemIconTexture();
Picture GetStuffIconTextureById(int refID);
Picture GetFieldDecoIconTextureById(int refID);
Picture GetFurnitureIconTextureById(int refID);
Picture GetEquipmentIconTextureById(int refID);
Picture GetSpecialtyTextureById(int refID);
Picture GetTicketIconTextureById(int refID);
Picture GetTicketIconTextureByTicketRef(Ref<Blueprint::Ticket> ticketRef);

// Chooses a random loading tip and sets `tipNumber` to its number. Returns its image, or null if it has none.
Picture GetLoadingTipTexture(int& tipNumber);
Ptr<gfx::SpriteAtlas> GetWidgetAtlas(const std::string& atlasName); // always the same atlas, which contains all sprites

// ---- the animation of a selected thing
// These return a ClipPlayer with the clip "SelectTarget_Focus", or null if the thing has no part named "DRT".
Ptr<ClipPlayer> AddTouchAnim(Object target, bool small = false);
Ptr<ClipPlayer> AddTouchIndoorAnim(Object target);
}
