/*
 * Keeps a list of the enabled lights and picks from it the sun that suits a camera best.
 */
#include "engine/render/light.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include <bit>

COMPONENT(Light, Component, (kind, color, intensity, range, cullingMask))

void Light::OnEnable() { on_.push_back(this); }

void Light::OnDisable() { std::erase(on_, this); }

bool Light::ShinesFor(const Camera& camera) const { return cullingMask.bits & camera.cullingMask.bits; }

const Light* Light::SunFor(const Camera& camera) {
    auto unlikeness = [&](const Light& light) {
        // Pairs compare the number of differing layers first, and the squared distance only if
        // that is equal. Masks 0110 and 0011 differ in 2 layers.
        return std::pair(std::popcount(light.cullingMask.bits ^ camera.cullingMask.bits),
            SqrLength(light.object->WorldPosition() - camera.object->WorldPosition()));
    };
    const Light* best = nullptr;
    for (auto* light : on_)
        if (light->kind == Kind::Sun && light->ShinesFor(camera) && (!best || unlikeness(*light) < unlikeness(*best)))
            best = light;
    return best;
}
