#include "world/objects/go_helper.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "world/effects/touchable_fx.h"
#include "world/effects/vfx_select.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"
#include <algorithm>

namespace {
template<class T, class F> void ForEachActive(const Ptr<SceneObject>& object, F f, bool alsoInactive = false) {
    if (!object || !(alsoInactive || object->Active())) return;
    for (auto& c : object->Components())
        if (auto* t = dynamic_cast<T*>(c.get())) f(*t);
    for (auto& child : object->Children()) ForEachActive<T>(Ptr<SceneObject>(child), f, alsoInactive);
}

// Ends highlights first. Otherwise, `f` would only change a highlight's copies of the materials, and the originals
// would come back unchanged.
template<class F> void ForEachMaterial(const Ptr<SceneObject>& object, F f, bool alsoInactive = false) {
    auto visit = [&](Renderer& r) {
        if (auto highlight = r.Get<VFXSelect>()) highlight->DeselectTargetFX();
        for (auto& material : r.OwnMaterials()) f(*material);
    };
    ForEachActive<Renderer>(object, visit, alsoInactive);
}

// Fades the object's shadows. They have no transparent shader, and use Alpha for their strength. So this changes Share.
void FadeShadows(const Ptr<SceneObject>& object, float share, bool alsoInactive = false) {
    auto visit = [=](Renderer& r) {
        for (size_t i = 0; i < r.Materials().size(); ++i)
            if (auto& shown = r.materials[i]; shown && shown->GetShader().shadow)
                r.OwnMaterial(i)->SetFloat(Material::Share, share);
    };
    ForEachActive<Renderer>(object, visit, alsoInactive);
}

void MoveQueue(Material& m, int offset) { m.SetRenderQueue(offset ? m.RenderQueue() + offset : -1); }

// Returns the start of the shader's name, such as "Custom/Tree" for "Custom/Tree - Transparent". Returns "" for shaders
// that aren't in this list.
std::string FamilyOf(const Material& m) {
    for (auto* family : {"Custom/Crop", "Custom/Tree", "Custom/Prop"})
        if (m.ShaderName().starts_with(family)) return family;
    return "";
}

void UsePlainShader(Material& m) {
    if (auto family = FamilyOf(m); !family.empty()) m.SetShader(family);
    m.SetRenderQueue(-1);
}

void SwitchMountable(Ptr<SceneObject> object, bool on) {
    GOHelper::ForeachRecursively(object, [on](Ptr<SceneObject> o) {
        if (o->layer != LayerDef::mountable) return;
        if (auto collider = o->Get<Collider>()) collider->SetEnabled(on);
    });
}
}

namespace GOHelper {
void ForeachRecursively(Ptr<SceneObject> object, const Action<Ptr<SceneObject>>& f) {
    if (object) object->ForEach([&](SceneObject& o) { f(&o); });
}

Ptr<SceneObject> FindChild(Ptr<SceneObject> object, const std::string& name, bool onlyActive) {
    return object ? object->First([&](auto& o) { return o.name == name && (!onlyActive || o.Active()); }) : nullptr;
}

Ptr<SceneObject> FindChildEndsWith(Ptr<SceneObject> object, const std::string& text) {
    return object ? object->First([&](auto& o) { return o.name.ends_with(text); }) : nullptr;
}

void FindChildrenStartsWith(Ptr<SceneObject> object, const std::string& prefix, std::vector<Ptr<SceneObject>>& found) {
    ForeachRecursively(object, [&](Ptr<SceneObject> o) {
        if (o->name.starts_with(prefix)) found.push_back(o);
    });
}

void SetLayerRecursively(Ptr<SceneObject> object, int layer) {
    ForeachRecursively(object, [=](Ptr<SceneObject> o) { o->layer = layer; });
}

bool GetBounds(Ptr<SceneObject> object, Bounds& bounds) {
    bounds = {};
    ForEachActive<Collider>(object, [&](Collider& c) {
        if (c.object->layer != LayerDef::touch_only) bounds.Include(c.WorldBounds());
    });
    return !bounds.Empty();
}

Ptr<SceneObject> FindTouchableObject(Ptr<SceneObject> object) {
    if (auto picture = GetComponentInParent<TouchProxy>(object, true)) return FindTouchableObject(picture->thing);
    auto touchable = GetComponentInParent<TraitTouchable>(object, true);
    return touchable ? touchable->object : nullptr;
}

Ptr<SceneObject> FindWholeObstacle(Ptr<SceneObject> object) {
    return object->layer == LayerDef::touch_only ? object : FindTouchableObject(object);
}

void SetRenderQueue(Ptr<SceneObject> object, int queueOffset) {
    ForEachMaterial(object, [=](Material& m) { MoveQueue(m, queueOffset); });
}

void EnableAlpha(Ptr<SceneObject> object, int queueOffset) {
    ForEachMaterial(object, [=](Material& m) {
        if (auto family = FamilyOf(m); !family.empty()) m.SetShader(family + " - Transparent");
        MoveQueue(m, queueOffset);
        m.QueueAfterFaintMaterials();
    });
}

void DisableAlpha(Ptr<SceneObject> object) {
    ForEachMaterial(object, UsePlainShader);
    FadeShadows(object, 1);
}

void SetAlpha(Ptr<SceneObject> object, float alpha) {
    alpha = std::clamp(alpha, 0.f, 1.f);
    ForEachMaterial(object, [=](Material& m) { m.SetFloat(Material::Alpha, alpha); });
    FadeShadows(object, alpha);
}

void MakeOpaque(Ptr<SceneObject> object) {
    auto restore = [](Material& m) {
        m.SetFloat(Material::Alpha, 1);
        m.SetFloat(Material::Share, 1);
        UsePlainShader(m);
    };
    ForEachMaterial(object, restore, /*alsoInactive=*/true);
    FadeShadows(object, 1, /*alsoInactive=*/true);
}

Routine FadeAlpha(Ptr<SceneObject> object, float from, float to, float seconds, TweenType curve) {
    for (float time = 0; time < seconds; time += Time::delta) {
        SetAlpha(object, TweenCurve(curve, from, to, time / seconds));
        YIELD();
    }
    SetAlpha(object, to);
}

void SetAs3DGUIObject(Ptr<SceneObject> object) {
    constexpr std::string_view known[] = {"Character", "Character Face", "Character Hair",
        "Character Part - Transparent", "Prop", "Tree", "Crop", "Prop - Normal Rim", "Prop - (2Tex) Illum",
        "Prop - (2Tex, 3CH) Illum", "Indoor", "Indoor (3 Masks)"};
    object->layer = LayerDef::gui3D;
    auto renderer = object->Get<Renderer>();
    if (!renderer) return;
    for (auto& material : renderer->OwnMaterials())
        for (auto name : known)
            if (material->ShaderName() == "Custom/" + std::string(name))
                material->SetShader("Custom/GUI/" + std::string(name));
}

void EnableOverlayRendering(Ptr<SceneObject> object, SavedLayers& saved) {
    ForeachRecursively(object, [&](Ptr<SceneObject> o) { // once for each object, however many renderers it has
        if (!o->Get<Renderer>()) return;
        saved.emplace_back(o, o->layer);
        bool touchable = LayerDef::maskForTouch >> o->layer & 1;
        o->layer = touchable ? LayerDef::overlay_touchable : LayerDef::overlay;
    });
}

void DisableOverlayRendering(SavedLayers& saved) {
    for (auto& [object, layer] : saved)
        if (object) object->layer = layer;
    saved.clear();
}

void DisableMoutableColliders(Ptr<SceneObject> object) { SwitchMountable(object, false); }

void EnableMoutableColliders(Ptr<SceneObject> object) { SwitchMountable(object, true); }

Ptr<SceneObject> DetectBelowObject(Ptr<SceneObject> object) {
    constexpr int layers =
        LayerDef::Mask(LayerDef::mountable, LayerDef::mountable_stackable, LayerDef::mountable_stackable_touchable);
    Vec3 from = object->WorldPosition() + Vec3{0, 0.5f, 0};
    auto hit = Physics::Raycast({from, {0, -1, 0}}, 1, layers);
    auto identity = hit ? hit->collider->object->GetInParents<Identity>() : nullptr;
    return identity ? identity->object : nullptr;
}
}
