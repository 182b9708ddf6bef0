/*
 * Hands its object to Scene::KeepThroughLoads as soon as it awakes.
 */
#include "core/jobs/runner_root.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"

COMPONENT(RunnerRoot, Component)

void RunnerRoot::Awake() {
    Component::Awake();
    Scene::KeepThroughLoads(object);
}
