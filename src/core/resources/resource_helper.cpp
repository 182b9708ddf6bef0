#include "core/resources/resource_helper.h"
#include "engine/object/template.h"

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
