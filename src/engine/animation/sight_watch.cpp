/*
 * Keeps the renderers found on the first call; those that are gone later count as not visible.
 */
#include "engine/animation/sight_watch.h"
#include "engine/render/renderer.h"
#include <algorithm>

bool SightWatch::WasVisible(const SceneObject& object) {
    if (!std::exchange(lookedUp, true)) renderers = object.GetAllInChildren<Renderer>();
    return renderers.empty() || std::ranges::any_of(renderers, [](auto& r) { return r && r->IsVisible(); });
}
