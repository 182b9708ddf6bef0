/*
 * Runs what belongs to a room's root object: the timer for a shop's next goods, the short effect
 * for changed goods, and the light and colour of the yard. The yard functions read lists that
 * HouseYard fills in its Start, so they have no effect on the yard before that.
 */
#include "world/interiors/interior_object.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"
#include "requests/shops/shop_requests.h"
#include "world/effects/vfx_light.h"
#include "world/effects/wall_timer.h"
#include "world/interiors/house_yard.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(InteriorObject, FieldObject)

void InteriorObject::Awake() {
    FieldObject::Awake();
    SetAngle(0);
    if (FxChange) FxChange->SetActive(false);
}

void InteriorObject::SetShopItemStatus(DateTime expireAt, int32_t buildingNo) {
    auto trigger = GetOrAdd<TraitTimeTrigger>();
    // Without this, the trigger for an earlier time would stay and send a second request.
    trigger->StopAll();
    // The lambda captures only the building number, so it doesn't depend on this component's
    // pointer.
    trigger->Run(expireAt, GOAction<>::New(object)->OnLive([buildingNo] { UpdateShopItemStatus(buildingNo); }));
    if (auto clock = Get<WallTimer>()) clock->StartTimer(expireAt);
}

void InteriorObject::UpdateShopItemStatus(int32_t buildingNo) {
    if (buildingNo != 0) NetworkHelper::SendShopItemUpdate(buildingNo);
}

void InteriorObject::ChangeFxChange() {
    // PlayChangeEffect uses FxChange without a check, so this test must stay in front of it.
    if (FxChange) StartRoutine(PlayChangeEffect());
}

Routine InteriorObject::PlayChangeEffect() {
    FxChange->SetActive(true);
    YIELD(WaitForSeconds(1));
    FxChange->SetActive(false);
}

void InteriorObject::ApplyLuminance(float pointLightValue, float glowValue) {
    auto yard = Get<HouseYard>();
    // Rooms without a yard are normal, so this isn't an error.
    if (!yard) return;
    for (auto& light : yard->lights) light->UpdateRatio(pointLightValue);
    for (auto& glow : yard->glows) glow->UpdateRatio(glowValue);
}

void InteriorObject::ApplyYardDiffuseColor(Color diffuseColor) {
    auto yard = Get<HouseYard>();
    if (!yard) return;
    for (auto& renderer : yard->renderers)
        for (auto& material : renderer->OwnMaterials()) material->SetColor("_Color", diffuseColor);
}
