/*
 * Showing the object hides the soil and starts a routine that waits for the child to land, while
 * Update handles the fading and turning on its own.
 */
#include "world/scene/move_target.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "world/cached_scene_objects.h"

COMPONENT(MoveTarget, Component, (rotateAtCamera, child, soil))

void MoveTarget::OnEnable() {
    soil->SetActive(false);
    StartRoutine(ShowSoilWhenLanded());
}

Routine MoveTarget::ShowSoilWhenLanded() {
    constexpr float landed = 0.1f;
    // Without the waits, a child that is still low would pass the height test at once, and the
    // soil would appear before the drop.
    YIELD();
    YIELD(WaitForEndOfFrame()); // by now, the clip has lifted the child
    while (child->position.y > landed) YIELD();
    soil->SetActive(true);
}

void MoveTarget::Update() {
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) {
        // Half the squared distance: 0.5 at 1 unit, and fully opaque from about 1.41 units.
        float alpha = std::min(SqrLength(player->object->WorldPosition() - object->WorldPosition()) / 2, 1.f);
        for (auto& renderer : object->GetAllInChildren<Renderer>())
            for (auto& material : renderer->OwnMaterials()) material->SetFloat(Material::Alpha, alpha);
    }
    if (auto camera = GameManager->Scene->MainCamera())
        rotateAtCamera->SetWorldAngles({0, camera->object->WorldAngles().y, 0});
}
