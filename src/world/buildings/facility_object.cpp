/*
 * Shows two signs on a facility: a bird on a site that the player can complete, and a cue on the
 * town's attraction. Both are worked out again from the current data when the model has loaded or
 * the object is enabled. The controller can also ask for either update. Messages from characters
 * change only the cue, which disappears while the facility is occupied.
 */
#include "world/buildings/facility_object.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/buildings/facility_controller.h"
#include "world/effects/cue_attraction.h"
#include "world/effects/cue_bird_nest.h"
#include "world/objects/go_helper.h"

COMPONENT(FacilityObject, ConstructedObject, (),
    (OnSitStart, OnSitIdle, OnSitEnd, OnLieStart, OnLieIdle, OnLieEnd, OnPlayStart, OnPlayIdle, OnPlayEnd))

Ptr<FacilityController> FacilityObject::Facility() const { return As<FacilityController>(Controller()); }

void FacilityObject::OnModelLoaded() {
    ConstructedObject::OnModelLoaded();
    // Loading and enabling can happen in either order. If the object is still inactive here,
    // OnEnable() updates the marks later. If it was enabled before the model loaded, the
    // IsLoaded() checks made that update do nothing, and this one replaces it.
    if (object->Active()) UpdateMarks();
}

void FacilityObject::OnEnable() {
    ConstructedObject::OnEnable();
    UpdateMarks();
}

void FacilityObject::OnDisable() {
    ConstructedObject::OnDisable();
    UpdateAttractionMark(/*forceClear=*/true);
}

void FacilityObject::UpdateMarks() {
    UpdateActionMark();
    UpdateAttractionMark(/*forceClear=*/false);
}

void FacilityObject::UpdateActionMark() {
    auto& data = DataManager::Instance();
    if (!IsLoaded() || !data.IsOutdoor()) return;
    auto nest = Get<CueBirdNest>();
    bool isReady = data.IsInMyTown() && Facility()->Data->CheckMatForComplete();
    // Acts only on a change, so that repeated calls don't make the bird appear or leave again. If
    // the model has no socket, HasBird() stays false and the next call looks for one again.
    if (isReady == nest->HasBird()) return;
    if (!isReady) return nest->DisappearBird();
    if (auto socket = GOHelper::FindChild(Model(), "NestSocket")) nest->AppearBird(socket);
}

void FacilityObject::UpdateAttractionMark(bool forceClear) {
    if (!IsLoaded()) return;
    auto cue = Get<CueAttraction>();
    if (forceClear || !Facility()->NeedsAttractionPlays()) {
        if (cue->HasCue()) cue->DisappearCue();
    } else if (auto place = GOHelper::FindChild(Model(), "SpawnPoint"))
        cue->AppearCue(place); // also brings back a cue that is disappearing
}

// Counts the occupants instead of relying on the kind of message. If two characters sit and one
// gets up, the count is 1 and the cue stays hidden. When the second leaves, the count is 0 and the
// cue returns if plays are still needed.
void FacilityObject::UpdateAttractionMarkOnCharacterAction() {
    if (auto places = GetTraitPropActionPoint()) UpdateAttractionMark(/*forceClear=*/places->GetOccupantCount() > 0);
}
