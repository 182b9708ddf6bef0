/*
 * Keeps the list of active renderers, finds out which of them the cameras see, and gives renderers
 * their own materials. `on_` and `lastSeen` grow and shrink together, so that an index means the
 * same renderer in both. UpdateVisibility refreshes `lastSeen` and reports changes to the objects;
 * RenderersInSight then uses it to skip what is out of view.
 */
#include "engine/render/renderer.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/in_sight.h"
#include "engine/render/library.h"
#include "engine/time/rest.h"

COMPONENT(Renderer, Component, (materials, sortingOrder))

namespace {
// What UpdateVisibility needs to know about a renderer, so that it doesn't have to access the renderers at rest.
struct LastSeen {
    Bounds bounds;
    int layer = 0;
    bool visible = false;
    Rest rest;

    void Renew(const Renderer& renderer) {
        Bounds now = renderer.WorldBounds();
        // A renderer with empty bounds never rests, because it may soon show something.
        if (now != bounds || now.Empty() || renderer.object->layer != layer) rest.MarkChanged();
        bounds = now;
        layer = renderer.object->layer;
        // Taken from the renderer, so that UpdateVisibility compares with what the object was last
        // told.
        visible = renderer.IsVisible();
    }
};

struct Eye {
    explicit Eye(const Camera& camera) : layers(camera.cullingMask), sight(camera.ViewFrustum()) {}
    LayerMask layers;
    Frustum sight;

    bool Sees(const LastSeen& seen) const { return layers.Has(seen.layer) && sight.Sees(seen.bounds); }

    friend bool operator==(const Eye& a, const Eye& b) {
        auto isSame = [](auto& p, auto& q) { return p.normal == q.normal && p.distance == q.distance; };
        return a.layers.bits == b.layers.bits && std::ranges::equal(a.sight.planes, b.sight.planes, isSame);
    }
};
}

static std::vector<LastSeen> lastSeen; // in the order of Renderer::All
static std::vector<Eye> lastEyes;      // the cameras that `lastSeen` was updated for

void Renderer::OnEnable() {
    index_ = on_.size();
    on_.push_back(this);
    lastSeen.emplace_back();
}

// Fills the gap with the last renderer instead of shifting the rest: without A, {A, B, C} becomes
// {C, B}. The hooks are called last, when both lists match again.
void Renderer::OnDisable() {
    on_.back()->index_ = index_;
    std::swap(on_[index_], on_.back());
    on_.pop_back();
    lastSeen[index_] = lastSeen.back();
    lastSeen.pop_back();
    NotifyVisibility(false);
}

std::vector<Ref<Material>>& Renderer::Materials() {
    if (auto* mesh = materials.empty() ? ShownMesh() : nullptr) materials = mesh->materials;
    return materials;
}

// `shown` must be a copy, because the replacement overwrites the element it came from. With
// materials {M, M, S}, the call for 0 leaves {C, C, S}, and a later call for 1 returns C again.
Ref<Material> Renderer::OwnMaterial(size_t i) {
    Ref<Material> shown = Materials().at(i);
    if (shown && std::ranges::count(own_, Ptr<Material>(shown))) return shown;
    auto copy = shown ? New<Material>(*shown) : New<Material>();
    std::erase_if(own_, [](auto& material) { return !material; });
    own_.push_back(copy);
    std::ranges::replace(materials, shown, copy);
    return copy;
}

std::vector<Ref<Material>> Renderer::OwnMaterials() {
    std::vector<Ref<Material>> all;
    for (size_t i = 0; i < Materials().size(); ++i) {
        if (!materials[i] || materials[i]->GetShader().shadow) continue;
        if (auto own = OwnMaterial(i); !std::ranges::count(all, own)) all.push_back(own);
    }
    return all;
}

void Renderer::NotifyVisibility(bool visible) {
    if (std::exchange(visible_, visible) == visible) return;
    if (visible)
        object->Tell("OnBecameVisible", &Component::OnBecameVisible);
    else
        object->Tell("OnBecameInvisible", &Component::OnBecameInvisible);
}

void Renderer::UpdateVisibility() {
    std::vector<Eye> eyes;
    for (auto& camera : Camera::All()) eyes.emplace_back(*camera);
    // Stores the new eyes and compares the previous ones with them in one step.
    const bool eyesRest = std::exchange(lastEyes, eyes) == eyes;
    // The renderers are notified at the end, because hooks may enable and disable renderers.
    std::vector<std::pair<Ptr<Renderer>, bool>> changed;
    const auto due = Rest::DueItems(on_.size());
    for (size_t i = 0; i < on_.size(); ++i) {
        LastSeen& seen = lastSeen[i];
        const bool rests = seen.rest.IsResting() && !due.Has(i);
        // If only the cameras changed, a resting renderer is tested with its stored bounds and
        // isn't accessed. Without cameras, all that was visible becomes invisible.
        if (rests && eyesRest) continue;
        if (!rests && !eyes.empty()) seen.Renew(*on_[i]);
        auto isSeenBy = [&](const Eye& eye) { return eye.Sees(seen); };
        bool visible = !seen.bounds.Empty() && std::ranges::any_of(eyes, isSeenBy);
        if (std::exchange(seen.visible, visible) != visible) changed.emplace_back(on_[i], visible);
    }
    // A hook may have destroyed or disabled a renderer that is still in this list.
    for (auto& [renderer, visible] : changed)
        if (renderer && renderer->On()) renderer->NotifyVisibility(visible);
}

std::vector<Renderer*> RenderersInSight(const Camera& camera) {
    auto& all = Renderer::All();
    // `lastSeen` says nothing about a camera that has moved or appeared since the update, so it
    // gets all renderers.
    if (!std::ranges::count(lastEyes, Eye(camera))) return all;
    std::vector<Renderer*> found;
    // `visible` means seen by some camera, so the result can include more than this one sees.
    // Those not at rest are included because they may have moved since.
    for (size_t i = 0; i < all.size(); ++i)
        if (lastSeen[i].visible || !lastSeen[i].rest.IsResting()) found.push_back(all[i]);
    return found;
}
