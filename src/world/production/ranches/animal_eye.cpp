/*
 * Shows an expression by shifting the texture on the eyes' own materials, and has a routine,
 * started on enabling, switch the eyes on or off ten times a second.
 */
#include "world/production/ranches/animal_eye.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "world/cached_scene_objects.h"

COMPONENT(AnimalEye, Component, (eyes, lodDistance))

void AnimalEye::OnEnable() {
    Component::OnEnable();
    UpdateEyes();
    StartRoutine(CheckEyeLOD());
}

void AnimalEye::SetEye(int index) {
    eyeIndex = index;
    UpdateEyes();
}

void AnimalEye::UpdateEyes() {
    constexpr float expressionHeight = 0.25f;
    // Index 3, for example, gives an offset of 0.75.
    for (auto& eye : eyes)
        eye->Get<Renderer>()->OwnMaterial()->SetTextureOffset("_MainTex", {0, float(eyeIndex) * expressionHeight});
}

bool AnimalEye::CanBeSeen() const {
    constexpr float turnedAway = 0.3f;
    auto camera = GameManager->Scene->MainCamera();
    if (!camera) return true; // shown in the UI, without a town
    // The dot product is about -1 when the animal faces the camera and 1 when it shows its back,
    // so the eyes go off below an angle of roughly 73 degrees.
    return Dot(camera->object->Forward(), object->Forward()) < turnedAway &&
           SqrLength(camera->object->WorldPosition() - object->WorldPosition()) < lodDistance * lodDistance;
}

Routine AnimalEye::CheckEyeLOD() {
    while (Enabled()) {
        for (bool visible = CanBeSeen(); auto& eye : eyes) eye->SetActive(visible);
        YIELD(WaitForSeconds(0.1f));
    }
}
