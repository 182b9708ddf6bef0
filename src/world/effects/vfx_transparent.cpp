/*
 * Fades a renderer by exchanging its materials' shaders and moving their alpha. `hide` is what is
 * wanted and `state` tells which shaders are in place; Step moves `alpha` towards the wish and
 * returns to the opaque shaders only when alpha is back at 1. Things are hidden by calls to Hide
 * and run Step in a routine until it returns false. Walls run Step in every frame and work out
 * `hide` from the camera's direction.
 */
#include "world/effects/vfx_transparent.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/vfx_select.h"
#include <algorithm>

COMPONENT(VFXSeeThrough, Component)
COMPONENT(VFXTransparent, VFXSeeThrough, (Opaque, Transparent))
COMPONENT(VFXTransparentWall, VFXSeeThrough, (forwardEulerOffset, camera))

static std::vector<Ref<Material>> OwnMaterialsOnSameObject(const Component& effect) {
    auto renderer = effect.Get<Renderer>();
    return renderer ? renderer->OwnMaterials() : std::vector<Ref<Material>>();
}

void VFXSeeThrough::OnEnable() {
    hide = false;
    SetState(STATE::E_OPAQUE);
}

void VFXSeeThrough::Hide() {
    if (!On()) return;
    hide = true;
    // Each call restarts the countdown in Step, so regular calls keep the renderer hidden.
    checkAutoUnhideTime = 0;
    StartFading();
}

void VFXSeeThrough::SetState(STATE newState, bool forced) {
    if (newState == state && !forced) return;
    state = newState;
    // Alpha is kept on the way to transparent, so the fade starts from the current value without a
    // jump.
    if (!IsHidden()) alpha = 1;
    for (auto& material : OwnMaterialsOnSameObject(*this)) {
        material->SetShader(ShaderFor(state, material->ShaderName()));
        material->SetRenderQueue(-1);
        if (IsHidden()) material->QueueAfterFaintMaterials();
    }
    UpdateAlpha();
}

void VFXSeeThrough::UpdateAlpha() {
    for (auto& material : OwnMaterialsOnSameObject(*this)) {
        if (material->GetShader().IsAlwaysTransparent()) { // keeps Alpha, which may follow the time of day
            material->SetFloat(Material::Share, alpha);
            continue;
        }
        material->SetFloat(Material::Alpha, alpha);
        // Keeps the cutoff below alpha, so that the fade itself doesn't cut pixels away: alpha 0.2
        // gives 0.15, and from 0.55 upwards it stays at 0.5.
        float cutoff = IsHidden() ? std::clamp(alpha - 0.05f, 0.f, 0.5f) : material->GetShader().cutoff;
        material->SetFloat("_Cutoff", cutoff);
    }
}

bool VFXSeeThrough::Step() {
    constexpr float faintest = 0.2f, fadeSpeed = 3, recoverySpeed = 1;
    if (hide || IsHidden()) {
        // Returns before the countdown as well, so both the fade and the unhiding wait. The result
        // is true to keep Fade's loop alive meanwhile.
        if (auto highlight = Get<VFXSelect>(); highlight && highlight->IsPlaying()) return true;
        if (hide) SetState(STATE::E_TRANSPARENT);
        // Hiding from 1 to 0.2 takes about 0.27 seconds, recovery 0.8 seconds.
        float wanted = std::clamp(alpha + Time::delta * (hide ? -fadeSpeed : recoverySpeed), faintest, 1.f);
        if (std::exchange(alpha, wanted) != wanted) UpdateAlpha();
        // The exact comparison works because clamp returns exactly 1 at the upper end.
        if (!hide && alpha == 1) SetState(STATE::E_OPAQUE);
    }
    checkAutoUnhideTime += Time::delta;
    // For things, this ends the hiding when no call has come in time. For walls, it is the
    // interval at which the camera is checked.
    if (checkAutoUnhideTime > RequestTime) {
        checkAutoUnhideTime = 0;
        OnAutoUnhide();
    }
    return hide || IsHidden();
}

// Switches between `opaque` and its transparent counterpart, which is named `opaque` + " - Transparent". Returns any
// other shader unchanged.
static std::string ShaderVariant(const std::string& opaque, bool transparent, const std::string& shader) {
    std::string seeThrough = opaque + " - Transparent";
    if (shader != opaque && shader != seeThrough) return shader;
    return transparent ? seeThrough : opaque;
}

// ---- things

Routine VFXTransparent::Fade() {
    do YIELD();
    while (Step());
}

std::string VFXTransparent::ShaderFor(STATE wanted, const std::string& shader) const {
    bool transparent = wanted == STATE::E_TRANSPARENT;
    if (shader == Opaque || shader == Transparent) return transparent ? Transparent : Opaque;
    // The calls can be nested because each passes on a shader that isn't part of its pair.
    return ShaderVariant("Custom/Prop - UVAnim", transparent, ShaderVariant("Custom/Tree", transparent, shader));
}

// ---- walls

std::string VFXTransparentWall::ShaderFor(STATE wanted, const std::string& shader) const {
    bool transparent = wanted == STATE::E_TRANSPARENT;
    return ShaderVariant("Custom/Indoor", transparent, ShaderVariant("Custom/Indoor (3 Masks)", transparent, shader));
}

void VFXTransparentWall::OnEnable() {
    VFXSeeThrough::OnEnable();
    if (auto controller = GameManager->Scene->CameraController; controller && !camera)
        camera = controller->targetCamera;
}

void VFXTransparentWall::OnAutoUnhide() {
    if (!camera) return;
    Vec3 facing = Quat::Of(forwardEulerOffset) * object->Forward();
    // Looking the same way as the wall faces means seeing its back: the product is then 1, and -1
    // when looking at its front. A right angle counts as hidden.
    hide = Dot(camera->object->Forward(), facing) >= 0;
    if (auto box = Get<BoxCollider>()) box->SetEnabled(!hide);
}

void VFXTransparentWall::SetDirty() { SetState(state, /*forced=*/true); }

void VFXTransparentWall::Restore(Ptr<VFXTransparentWall> vfx) {
    // Must precede SetState, which writes this alpha to the materials if the copied state is
    // transparent.
    alpha = vfx->alpha;
    hide = vfx->hide;
    SetState(vfx->state, /*forced=*/true);
}
