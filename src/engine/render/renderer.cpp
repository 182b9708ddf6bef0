#include "engine/render/renderer.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/library.h"

COMPONENT(Renderer, Component, (materials, sortingOrder))

void Renderer::OnEnable() {
    index_ = on_.size();
    on_.push_back(this);
}

void Renderer::OnDisable() {
    on_.back()->index_ = index_;
    std::swap(on_[index_], on_.back());
    on_.pop_back();
    SetVisible(false);
}

Ref<Material> Renderer::OwnMaterial(size_t i) {
    auto& shown = materials.at(i);
    if (own_.size() <= i) own_.resize(i + 1);
    if (!shown || own_[i] != shown) shown = own_[i] = shown ? New<Material>(*shown) : New<Material>();
    return shown;
}

void Renderer::SetVisible(bool visible) {
    if (std::exchange(visible_, visible) == visible) return;
    if (visible)
        object->Tell("OnBecameVisible", &Component::OnBecameVisible);
    else
        object->Tell("OnBecameInvisible", &Component::OnBecameInvisible);
}

void Renderer::UpdateVisibility() {
    struct Eye {
        LayerMask layers;
        Frustum sight;
    };
    std::vector<Eye> eyes;
    for (auto& camera : Camera::All()) eyes.push_back({camera->cullingMask, camera->Sight()});
    std::vector<Ptr<Renderer>> changed; // told when all is known: hooks may switch renderers on and off
    for (auto* r : on_) {
        bool visible = false;
        if (!eyes.empty()) {
            Bounds bounds = r->WorldBounds();
            for (auto& eye : eyes)
                visible = visible || (eye.layers.Has(r->object->layer) && !bounds.Empty() && eye.sight.Sees(bounds));
        }
        if (visible != r->visible_) changed.push_back(r);
    }
    for (auto& r : changed)
        if (r && r->On()) r->SetVisible(!r->visible_);
}
