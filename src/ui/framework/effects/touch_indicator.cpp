/*
 * Attaches a logging handler to another object, and removes it when this component is destroyed.
 */
#include "ui/framework/effects/touch_indicator.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"

COMPONENT(TouchIndicator, Component, (target))

void TouchIndicator::Start() {
    Component::Start();
    // The handler keeps its own copy of the name, so it doesn't need this component.
    target->GetOrAdd<TouchEvents>()->onClick = [name = object->name] { Log::Info("Click " + name); };
}

void TouchIndicator::OnDestroy() {
    Component::OnDestroy();
    if (auto events = target ? target->Get<TouchEvents>() : nullptr) events->onClick = nullptr;
}
