/*
 * Connects a facility's data to its scene object and keeps the signs for the town's attraction up
 * to date. There are two signs: the cue, which Object draws, and a tip icon, which TipIconManager
 * holds. Loading and freeing the facility update the tip, and UpdateAttractionMark() refreshes
 * both. While the facility needs plays, a timer on Object calls that function again at the
 * attraction's expiry time.
 */
#include "world/buildings/facility_controller.h"
#include "features/quests/quest_manager.h"
#include "protocol/facility.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "world/buildings/facility_object.h"
#include "world/effects/tip_icon_manager.h"

InstanceID IdOf(const FacilityData& data) { return {IdentifierType::Facility, data.FacilityID}; }

FacilityController::FacilityController(Ref<FacilityData> data)
    : ConstructedKind(data, data->FacilityRef, GridOccupants::Prop) {}

int32_t FacilityController::RefId() const { return Data->FacilityRef->ID; }

ConstructionStyle FacilityController::Style() const { return ConstructionStyle::OfFacility(*Data->FacilityRef->Area); }

Ptr<ModelHolder> FacilityController::CreateHolder() { return NewObject(ModelKinds::fieldDeco, "+Facility"); }

ModelRef FacilityController::Model() const {
    auto row = Data->FacilityRef;
    return {.kind = ModelKinds::fieldDeco,
        .name = row->Exterior,
        .id = row->ID,
        .bundleNumber = row->BundleNumber,
        .asyncLoad = true};
}

void FacilityController::OnLoad() {
    ConstructionController::OnLoad();
    UpdateAttractionTip(/*forceClear=*/false);
}

// The tip must be cleared before the base function runs, because UpdateAttractionTip() needs
// Object to find out whether the tip points at this facility.
void FacilityController::OnFree() {
    UpdateAttractionTip(/*forceClear=*/true);
    ConstructionController::OnFree();
}

void FacilityController::UpdateActionMark() {
    if (Object) Object->UpdateActionMark();
}

// ---- the attraction

bool FacilityController::NeedsAttractionPlays() const {
    auto attraction = QuestManager::Instance().FacilityAttractionData;
    return attraction && attraction->IsShowMark() && attraction->FacilityAttraction->FacilityNo == Data->FacilityID;
}

// NeedsAttractionPlays() has to come first. It returns false if there is no attraction data, so
// IsLocked() isn't called on null.
void FacilityController::ReportAttractionPlay() const {
    if (NeedsAttractionPlays() && !QuestManager::Instance().FacilityAttractionData->IsLocked())
        NetworkHelper::SendFacilityAttractionHelperPlay(int(Data->FacilityID));
}

void FacilityController::UpdateAttractionMark() {
    if (!Object) return;
    Object->SetActive(true);
    Object->UpdateAttractionMark(/*forceClear=*/false);
    UpdateAttractionTip(/*forceClear=*/false);
}

// All facilities share one tip of this type. A facility that isn't the attraction may hide it only
// if it is the tip's target. Otherwise, loading any other facility would remove the tip from the
// real attraction.
void FacilityController::UpdateAttractionTip(bool forceClear) {
    constexpr auto tip = Blueprint::TipIconType::Facility;
    auto& tips = TipIconManager::Instance();
    if (!Object) return;
    if (forceClear || !NeedsAttractionPlays()) {
        if (tips.Tips.at(tip).Target == Object->object) tips.Hide(tip);
        return;
    }
    // The tip is for visitors. In the player's own town the timer below is still started.
    if (!DataManager::Instance().IsInMyTown()) tips.Show(tip, Object->object);
    // Old timers are cleared first, so that repeated updates don't pile up several timers for the
    // same expiry.
    Object->ClearTimeCheck();
    Object->RunAt(QuestManager::Instance().FacilityAttractionData->FacilityAttraction->ExpireAt,
        [facility = Ptr(this)] { facility->UpdateAttractionMark(); });
}
