/*
 * Adds a margin to the distance between the camera and its look-at point. Without a controller or
 * camera, just the margin remains.
 */
#include "world/camera/touch_reach.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

float TouchRayLength(float beyond) {
    auto controller = GameManager->Scene->CameraController;
    if (!controller || !controller->targetCamera) return beyond;
    return Length(controller->GetLookAtPos() - controller->targetCamera->object->WorldPosition()) + beyond;
}
