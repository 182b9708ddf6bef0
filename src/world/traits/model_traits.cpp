/*
 * Registers the traits of model templates and implements those that act. Two do their work once,
 * in Start; a factory's parts and an animal's shadow wait for a caller.
 */
#include "world/traits/model_traits.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/render/renderer.h"

COMPONENT(TraitIgnoreBatching, Component)
COMPONENT(TraitDontDestroy, Component)
COMPONENT(TraitGroundBlend, Component)
COMPONENT(TraitGrass, Component)
COMPONENT(TraitFactoryParts, Component, (parts))
COMPONENT(TraitPropUVAnim, Component, (uvDirection, xSpeed, ySpeed))
COMPONENT(TraitAnimalShadow, Component, (position, scale, intensity))

void TraitIgnoreBatching::Start() {
    if (auto renderer = Get<Renderer>()) renderer->OwnMaterials();
}

void TraitDontDestroy::Start() { Scene::KeepThroughLoads(object); }

void TraitFactoryParts::SetActive(bool active) const {
    for (auto& part : parts) part->SetActive(active);
}

Ptr<SceneObject> TraitAnimalShadow::Create(Ptr<SceneObject> holder, Ptr<SceneObject> model) {
    auto shadow = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Shadow", holder);
    shadow->SetAngles({90, 0, 0});
    shadow->position = {0, 0.02f, 0};
    if (auto trait = model->Get<TraitAnimalShadow>()) {
        shadow->scale = trait->scale;
        // The offset is added to the height of 0.02 instead of replacing it: with y = 0.01, the
        // shadow lies at 0.03.
        shadow->position += trait->position;
        auto material = shadow->Get<Renderer>()->OwnMaterial();
        // An alpha of 0.5 and an intensity of 0.5 give 0.25. The material is the shadow's own, so
        // other shadows keep their alpha.
        material->SetFloat(Material::Alpha, material->GetFloat(Material::Alpha, 1) * trait->intensity);
    }
    return shadow;
}
