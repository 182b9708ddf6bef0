/*
 * Derives the length of touch rays from the camera's present distance to its look-at point: 40
 * away plus 10 extra gives 50.
 */
#include "world/camera/touch_ray.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

float TouchRayLength(float extraDistance) {
    auto controller = GameManager->Scene->CameraController;
    if (!controller || !controller->targetCamera) return extraDistance;
    return Length(controller->GetLookAtPos() - controller->targetCamera->object->WorldPosition()) + extraDistance;
}
