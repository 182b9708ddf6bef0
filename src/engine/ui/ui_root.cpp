#include "engine/ui/ui_root.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/render/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include <algorithm>

COMPONENT(UIRoot, Component)

namespace {
// All widgets on the screen, from the lowest to the topmost.
struct Drawing {
    struct Drawn {
        const Element* widget;
        gfx::Rect box;
        float alpha;
    };

    struct Layer {
        gfx::PanelOptions panel;
        std::vector<Drawn> widgets;
    };

    std::vector<Layer> layers{{}};
    float centreX, centreY;

    Drawing(int width, int height) : centreX(float(width) / 2), centreY(float(height) / 2) {
        for (auto& o : Scene::Roots())
            if (o->Get<UIRoot>()) Collect(*o, {}, float(height) / UIRoot::Height, 1, 0);
        std::ranges::stable_sort(layers, {}, [](auto& l) { return l.panel.depth; });
        for (auto& l : layers) std::ranges::stable_sort(l.widgets, {}, [](auto& w) { return w.widget->depth; });
    }

    void Collect(const SceneObject& o, Vec3 at, float scale, float alpha, size_t layer) {
        if (!o.ActiveSelf()) return;
        at = at + o.position * scale;
        scale *= o.scale.x;
        auto box = [&](Vec3 size, Vec3 offset) {
            return gfx::Rect{centreX + at.x + (offset.x - size.x / 2) * scale,
                centreY - at.y - (offset.y + size.y / 2) * scale, size.x * scale, size.y * scale};
        };
        if (auto panel = o.Get<LayerPanel>()) {
            alpha *= panel->alpha;
            gfx::PanelOptions p{.depth = panel->depth, .clip = layers[layer].panel.clip};
            if (panel->clips) {
                p.clip = p.clip.Cut(box(panel->size, panel->clipShift));
                p.soft = 6;
            }
            layer = layers.size();
            layers.push_back({p, {}});
        }
        for (auto& c : o.Components())
            if (auto* w = dynamic_cast<Element*>(c.get()); w && w->Enabled())
                layers[layer].widgets.push_back({w, box(w->size, {}), alpha * w->alpha});
        for (auto& child : o.Children()) Collect(*child, at, scale, alpha, layer);
    }
};
}

void UIRoot::DrawAll(gfx::Canvas& canvas, int width, int height) {
    Drawing d(width, height);
    canvas.unit = float(height) / Height;
    for (auto& [panel, widgets] : d.layers) {
        if (widgets.empty()) continue;
        canvas.Panel(panel);
        for (auto& w : widgets) {
            Color tint = w.widget->color;
            tint.a *= w.alpha;
            w.widget->Draw(canvas, w.box, tint);
        }
    }
}

Ptr<PushButton> UIRoot::ButtonAt(float x, float y, int width, int height) {
    Ptr<PushButton> found;
    Drawing d(width, height);
    for (auto& [panel, widgets] : d.layers)
        for (auto& w : widgets)
            if (panel.clip.Cut(w.box).Has(x, y))
                if (auto b = w.widget->Get<PushButton>()) found = b;
    return found;
}
