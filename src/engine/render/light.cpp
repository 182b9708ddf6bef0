#include "engine/render/light.h"
#include "engine/object/component_type.h"

COMPONENT(Light, Component, (kind, color, intensity, range))

void Light::OnEnable() { on_.push_back(this); }

void Light::OnDisable() { std::erase(on_, this); }
