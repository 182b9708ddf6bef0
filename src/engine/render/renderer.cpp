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

std::vector<Ref<Material>>& Renderer::Materials() {
    if (auto* mesh = materials.empty() ? Shown() : nullptr) materials = mesh->materials;
    return materials;
}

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
        if (!materials[i] || materials[i]->DrawnWith().shadow) continue;
        if (auto own = OwnMaterial(i); !std::ranges::count(all, own)) all.push_back(own);
    }
    return all;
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
