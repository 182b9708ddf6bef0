/*
 * Collects the lights and renderers of the scenery outside the windows and moves its materials to
 * earlier render queues, so that the room is drawn over them. SetSnow goes through the list that
 * Start fills, so it changes nothing before then.
 */
#include "world/interiors/house_yard.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"
#include "world/effects/vfx_light.h"
#include "world/traits/trait_ignore_select_vfx.h"

COMPONENT(HouseYard, Component, (target))

static void DrawEarlierThanRoom(Material& material) {
    constexpr int firstCutOutQueue = 2450;
    int queue = material.GetShader().queue;
    // A queue of 2000 becomes 1300, and one of 2450 becomes 1350. The shift starts from the
    // shader's own queue, so repeating it doesn't add up.
    material.SetRenderQueue(queue - (queue >= firstCutOutQueue ? 1100 : 700));
}

void HouseYard::SetSnow(float snow) {
    for (auto& renderer : renderers)
        for (auto& material : renderer->OwnMaterials()) material->SetFloat("_Snow", snow);
}

void HouseYard::Start() {
    lights = target->GetAll<VFXLight>();
    glows = target->GetAll<VFXGlow>();
    renderers = target->GetAllInChildren<Renderer>(/*activeOnly=*/true);
    // Renderers removed here keep their queue and are also left out of later snow and colour
    // changes.
    std::erase_if(renderers, [](auto& renderer) { return bool(renderer->template Get<TraitIgnoreSelectVFX>()); });
    for (auto& renderer : renderers)
        for (auto& material : renderer->OwnMaterials()) DrawEarlierThanRoom(*material);
}
