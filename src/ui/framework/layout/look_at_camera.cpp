/*
 * Turns its object to the camera in steps whose order matters: the look itself, the turn for the
 * chosen front side, the upright correction, and last the extra rotation. The look overwrites the
 * previous rotation, so the running angle of ROTATE is kept in a field.
 */
#include "ui/framework/layout/look_at_camera.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "foundation/math/random.h"
#include <cmath>

COMPONENT(LookAtCamera, Component,
    (cameraLookAt, fixedObjectUp, fixedStand, frontAxis, rotationMode, rotationAxis, rotationValue, target))

void LookAtCamera::OnEnable() {
    Component::OnEnable();
    m_fRndValue = Random::Range(0.f, 360.f);
    FaceCamera();
}

void LookAtCamera::Update() {
    Component::Update();
    // While the object is out of sight, this also pauses the running angle.
    if (sight.WasVisible(*object)) FaceCamera();
}

void LookAtCamera::FaceCamera() {
    if (auto camera = target ? nullptr : Camera::Main()) target = camera->object;
    if (!target) return;
    Vec3 up = fixedObjectUp ? object->Up() : target->Up(), at = object->WorldPosition();
    object->LookAt(cameraLookAt ? target->WorldPosition() : at - target->Forward(), up);

    constexpr Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    struct Turn {
        Vec3 axis;
        float degrees;
    };
    // Follows the order of AXIS_TYPE: AXIS_LEFT has index 3 and turns by 90 degrees around y.
    constexpr Turn turns[] = {{y, 0}, {y, 180}, {y, 270}, {y, 90}, {x, 90}, {x, 270}};
    auto [axis, degrees] = turns[size_t(frontAxis)];
    object->Rotate(axis, degrees);
    if (fixedStand) {
        Vec3 angles = object->WorldAngles();
        object->SetWorldAngles({0, angles.y, angles.z});
    }

    constexpr Vec3 axes[] = {x, y, z};
    if (rotationMode == ROTATION::ROTATE)
        m_fTotalRotationValue = std::fmod(m_fTotalRotationValue + Time::delta * rotationValue, 360.f);
    if (rotationMode != ROTATION::NONE)
        object->Rotate(axes[size_t(rotationAxis)], rotationMode == ROTATION::RND ? m_fRndValue : m_fTotalRotationValue);
}
