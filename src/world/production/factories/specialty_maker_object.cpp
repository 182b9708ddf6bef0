/*
 * Passes the work state to the loaded model, finds the socket for marks on it, and tells the owner
 * through onModelLoaded when both are possible.
 */
#include "world/production/factories/specialty_maker_object.h"
#include "engine/object/component_type.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_work_cycle.h"

COMPONENT(SpecialtyMakerObject, ModelHolder)

void SpecialtyMakerObject::OnModelLoaded() {
    ModelHolder::OnModelLoaded();
    Call(onModelLoaded);
}

void SpecialtyMakerObject::PlayProcessAnim(bool active) {
    // A call that is ignored here isn't remembered, so the caller must repeat it later.
    if (!IsLoaded() || offAnim) return;
    auto skeleton = Model()->Find("DRT/SKEL");
    if (auto cycle = skeleton ? skeleton->Get<TraitWorkCycle>() : nullptr) cycle->SetWorking(active);
}

Ptr<SceneObject> SpecialtyMakerObject::HelperMarkSocket() const {
    return IsLoaded() ? GOHelper::FindChild(Model(), "position_SocialClick01") : nullptr;
}
