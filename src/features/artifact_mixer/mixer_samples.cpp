/*
 * Opens the mixer's screens with made-up data. One template sets the player's goods, builds a
 * mixer that is still running yet already holds a reward, and passes it to whichever screen type
 * it is given. The mark above a mixer needs only an object to follow.
 */
#include "core/game/server_clock.h"
#include "features/artifact_mixer/artifact_mixer_widget.h"
#include "features/artifact_mixer/mixer_popups.h"
#include "protocol/artifact.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/artifact_mixer_data.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
template<class Screen> void ShowSampleMixer() {
    constexpr int CrystalCluster = 50903, FlowerPot = 50401, TulipBed = 50402, Bench = 50501;
    for (int artifact : {FlowerPot, TulipBed, Bench}) SampleThings::SetOwnedCount({TItemType::Artifact, artifact, 3});
    // Runs after the counts are set, so that the refreshed list can take them in.
    DataManager::Instance().PropInfo->RefreshDataList();
    SampleThings::SetOwnedCount(TItem::Crystals(30));
    auto mixer = New<ArtifactMixerData>();
    mixer->Set(/*artifactMixerNo=*/1, /*townRefID=*/2);
    mixer->SetSlotCount(3);
    // The finish must lie ahead, or ArtifactMixerStateWidget::ShouldClose would be true at once.
    mixer->SetFinishAt(ServerClock->Now() + Minutes(75));
    mixer->SetRewardType(Orvo::ArtifactMixerRewardType::Artifact);
    // ArtifactMixerRewardWidget sets no reward unless it has both a known type and an item. The
    // item must exist before its fields are filled in.
    mixer->SetRewardItem(New<Orvo::RewardItem>());
    mixer->RewardItem->ItemRef = CrystalCluster;
    mixer->RewardItem->Count = 1;
    UIManager::Instance().ChangeToGUIView<Screen>(
        GUIViewOption::Default, [mixer](auto screen) { screen->SetMixerData(mixer); });
}
}

SAMPLE("ArtifactMixer Widget") { ShowSampleMixer<ArtifactMixerWidget>(); }
SAMPLE("ArtifactMixer State Widget") { ShowSampleMixer<ArtifactMixerStateWidget>(); }
SAMPLE("ArtifactMixer Reward Widget") { ShowSampleMixer<ArtifactMixerRewardWidget>(); }

SAMPLE("ArtifactMixer Complete") {
    WidgetManager::Instance().Spawn("ArtifactMixer Complete")->Get<TFollowObject>()->Target =
        SampleThings::SpawnTargetInTown();
}
