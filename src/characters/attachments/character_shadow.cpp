/*
 * Keeps a shadow effect below a character and stretches it as the feet rise. InitShadow creates or
 * removes the effect, then passes through SetHidden and ResetShadow to restore its visibility and
 * choose the indoor or outdoor part. The effect may be missing at any time, so the functions that
 * use it test for it first.
 */
#include "characters/attachments/character_shadow.h"
#include "characters/attachments/effect_group.h"
#include "core/quality/quality_controller.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/objects/go_helper.h"
#include "world/objects/physical_object.h"
#include <algorithm>

COMPONENT(CharacterShadow, Component)
COMPONENT(CharacterShadowScaler, Component, (shadow))

void CharacterShadow::InitShadow() {
    if (!CurrentQuality().enableCharacterShadow) return DestroyNow(fxShadow);
    if (!fxShadow)
        fxShadow = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_CharacterShadow", EffectGroupOf(object));
    // Applies the remembered flag to a shadow that may just have been created, so a hidden
    // character stays without one.
    SetHidden(hidden);
}

void CharacterShadow::SetHidden(bool hide) {
    hidden = hide;
    if (fxShadow) fxShadow->SetActive(!hide);
    ResetShadow();
}

void CharacterShadow::ResetShadow() {
    constexpr float aboveGround = 0.02f;
    if (!fxShadow) return;
    auto part = [&](const char* path) { return fxShadow->Find(path); };
    auto body = Get<PhysicalObject>();
    // A character without a PhysicalObject counts as outdoors.
    bool outdoors = !body || body->isOutdoor;
    part("DRT/Indoor")->SetActive(!outdoors);
    part("DRT/Outdoor")->SetActive(outdoors);
    part("DRT")->position.y = aboveGround;
}

void CharacterShadow::AttachToSpine() { spineTransform = GOHelper::FindChildEndsWith(object, "Spine"); }

void CharacterShadow::ReleaseFromSpine() {
    spineTransform = nullptr;
    if (fxShadow) fxShadow->position = {};
}

void CharacterShadow::AfterUpdate() {
    if (!spineTransform || !fxShadow) return;
    Vec3 spine = spineTransform->WorldPosition();
    // Takes only x and z from the spine. The height stays the character's, so the shadow doesn't
    // rise with a jump.
    fxShadow->SetWorldPosition({spine.x, object->WorldPosition().y, spine.z});
}

void CharacterShadowScaler::Update() {
    if (!shadow) return;
    if (!toeL) toeL = GOHelper::FindChildEndsWith(object, "L Toe0");
    if (!toeR) toeR = GOHelper::FindChildEndsWith(object, "R Toe0");
    if (!toeL || !toeR) return;
    float lift = std::max(toeL->WorldPosition().y, toeR->WorldPosition().y) - object->WorldPosition().y;
    // The size grows until a toe is 0.5 above the character's position. A lift of 0.25 gives 1.15,
    // and 1.38 along z.
    float size = std::lerp(1.f, 1.3f, std::clamp(2 * lift, 0.f, 1.f));
    shadow->scale = {size, size, 1.2f * size};
}
