#include "core/resources/resource_helper.h"
#include "engine/object/per_game.h"
#include "engine/object/template.h"

namespace {
struct Helpers final : Obj {
    Ptr<AssetBundleLoader> assetBundleLoader;
};
PerGame<Helpers> helpers;
}

void ResourceHelper::Initialize() {
    if (!helpers->assetBundleLoader)
        helpers->assetBundleLoader = SceneObject::Create("Asset Bundle Loader")->Add<AssetBundleLoader>();
}

Ptr<AssetBundleLoader> ResourceHelper::GetAssetBundleLoader() {
    Initialize();
    return helpers->assetBundleLoader;
}

Ptr<SceneObject> ResourceHelper::CreateFarm(Ptr<SceneObject> parent, int32_t, const std::string& name) {
    return Instantiate(LoadTemplate(name), parent);
}

Ptr<SceneObject> ResourceHelper::CreateCrop(Ptr<SceneObject> parent, int32_t, const std::string& name) {
    return Instantiate(LoadTemplate(name), parent);
}

Ptr<SceneObject> ResourceHelper::CreateEffect(Ptr<SceneObject> parent, const std::string& name) {
    return Instantiate(LoadTemplate(name), parent);
}

void ResourceHelper::DestroyFarm(int32_t, Ptr<SceneObject> model) { Destroy(model); }
