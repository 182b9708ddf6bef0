/*
 * Gives its object the camera's orientation, turned round, in each AfterUpdate; the object's own
 * position plays no part in it.
 */
#include "ui/framework/layout/align_to_camera.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"

COMPONENT(AlignToCamera, Component, (target))

void AlignToCamera::AfterUpdate() {
    Component::AfterUpdate();
    if (auto camera = target ? nullptr : Camera::Main()) target = camera->object;
    if (target) object->SetWorldRotation(Quat::Looking(-target->Forward(), target->Up()));
}
