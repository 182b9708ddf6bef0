/*
 * Creates, loads and releases the model that a ModelRef describes by passing its data to
 * ResourceHelper, with the same pool key each time so that a released model can be found again.
 */
#include "core/resources/model_ref.h"
#include "core/resources/resource_helper.h"

static uint32_t PoolKeyOf(const ModelRef& model) {
    return model.kind.pooledByName ? ResourceHelper::GetResourceHash(model.name) : uint32_t(model.id);
}

Ptr<SceneObject> ModelRef::Create(Ptr<SceneObject> parent) const {
    return ResourceHelper::CreateTemplateInstance(
        kind.pool, kind.bundles, bundleNumber, PoolKeyOf(*this), name, parent);
}

int64_t ModelRef::Load(Ptr<SceneObject> parent, Ref<GOAction<Ptr<SceneObject>>> loadHandler) const {
    if (asyncLoad)
        return ResourceHelper::CreateTemplateInstanceAsync(
            kind.pool, kind.bundles, bundleNumber, PoolKeyOf(*this), name, parent, loadHandler);
    // Here the handler runs before Load returns, and not at all if creation fails.
    if (auto model = Create(parent)) loadHandler->Do(model);
    return 0;
}

void ModelRef::Release(Ptr<SceneObject> model) const { ResourceHelper::FreePool(kind.pool, PoolKeyOf(*this), model); }
