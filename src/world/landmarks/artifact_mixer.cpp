/*
 * Matches the mixer's look to the ArtifactMixerData of the current town. Watch registers three
 * values, and Refresh reads the same three to choose a mark and set the animation. At home only
 * the completion mark is updated, elsewhere only the help mark, and OnDisable removes both.
 */
#include "world/landmarks/artifact_mixer.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/production/artifact_mixer_data.h"
#include "state/town/town_data.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/widget_manager.h"
#include "world/landmarks/field_props.h"
#include "world/objects/thing_marks.h"

COMPONENT(ArtifactMixer, WatchfulProp)

Ref<ArtifactMixerData> ArtifactMixer::DataOfThisArea() {
    auto& data = DataManager::Instance();
    // The map's key isn't the town, so the entries are searched one by one for the town's
    // TownRefID.
    for (auto& [no, mixer] : data.ArtifactMixers)
        if (mixer->TownRefID == data.Town->TownRefID) return mixer;
    return nullptr;
}

void ArtifactMixer::Start() { SetFixedPropIdentity(*object, IdentifierType::ArtifactMixer); }

void ArtifactMixer::OnDisable() {
    WatchfulProp::OnDisable();
    RemoveMark(completeWidget);
    RemoveMark(canHelp);
}

void ArtifactMixer::Watch() {
    auto mixer = DataOfThisArea();
    if (!mixer) return;
    RefreshOn(mixer->CanReward);
    RefreshOn(mixer->CanHelp);
    RefreshOn(mixer->IsProcessing);
}

void ArtifactMixer::Refresh() {
    auto mixer = DataOfThisArea();
    if (!mixer) return;
    if (DataManager::Instance().IsInMyTown())
        UpdateCompleteItem(mixer->CanReward.Get());
    else
        UpdateHelpState(mixer->CanHelp.Get());
    anim->SetWorking(mixer->IsProcessing.Get());
}

void ArtifactMixer::UpdateCompleteItem(bool waits) {
    if (!waits) return RemoveMark(completeWidget);
    // Refresh also runs when one of the other values changes. Without this check, each run would
    // spawn another widget while the reward waits.
    if (completeWidget) return;
    completeWidget = WidgetManager::Instance().Spawn("ArtifactMixer Complete");
    completeWidget->Get<TFollowObject>()->Target = object;
}

void ArtifactMixer::UpdateHelpState(bool wantsHelp) {
    constexpr float CueHeight = 5;
    if (!wantsHelp) return RemoveMark(canHelp);
    ShowMarkOf(object, canHelp, "FieldDeco_BoxCell_SocialClick01");
    // Places the mark 5 units above the machine's origin: for a machine at (2, 0, 7), that is (2,
    // 5, 7).
    canHelp->SetWorldPosition(object->WorldPosition() + Vec3{0, CueHeight, 0});
}
