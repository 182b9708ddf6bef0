/*
 * Collects the bounds of all renderers outside the camera's own root and places the camera so that
 * a sphere around them fits the vertical field of view.
 */
#include "engine/render/fit_scene_in_view.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include <numbers>

COMPONENT(FitSceneInView, Component)

static Ptr<SceneObject> RootOf(Ptr<SceneObject> o) {
    while (o->Parent()) o = o->Parent();
    return o;
}

void FitSceneInView::AfterUpdate() {
    Bounds all;
    bool figure = false;
    auto own = RootOf(object);
    for (auto* r : Renderer::All()) {
        if (RootOf(r->object) == own) continue;
        all.Include(r->WorldBounds());
        figure |= dynamic_cast<SkinnedMeshRenderer*>(r) != nullptr;
    }
    if (all.Empty()) return;
    // The angles come first, because the position below depends on Forward().
    if (figure) object->SetAngles({10, 150, 0}); // characters are seen from eye level
    float radius = Length(all.Size()) / 2;
    // For example, radius 5 and 60 degrees give 5 / sin(30°) = 10.
    float distance = radius / std::sin(Get<Camera>()->fieldOfView * std::numbers::pi_v<float> / 360);
    object->SetWorldPosition(all.Center() - object->Forward() * distance);
}
