/*
 * Turns server messages about artifact mixers into updates of the shared models in DataManager,
 * then refreshes an expanded mixer screen from those models. The data step has to run first,
 * because the screen is handed the model that it changed. Preparation installs the mixers that are
 * known at that moment and subscribes to their flags for the tip icon. It also uninstalls a mixer
 * when the town scene becomes unactivated.
 */
#include "jobs/production/mixer_jobs.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "features/artifact_mixer/mixer_popups.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/artifact.h"
#include "protocol/change_list.h"
#include "state/data_manager.h"
#include "state/production/artifact_mixer_data.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/tip_icon_manager.h"

namespace Jobs {
static void SetMixerTipVisible(bool waits) {
    auto& tips = TipIconManager::Instance();
    if (waits)
        tips.Show(Blueprint::TipIconType::ArtifactMixer);
    else
        tips.Hide(Blueprint::TipIconType::ArtifactMixer);
}

Routine PrepareArtifactMixer() {
    auto& data = DataManager::Instance();
    for (auto& [no, mixer] : data.ArtifactMixers) {
        mixer->Install(data.MyAvatarID);
        // In the player's own town the icon follows the reward flag, and in someone else's town it
        // follows the help flag. The flag is picked once, when this job runs. The reference binds
        // to the mixer's own member, so the subscription is made on the model and not on a copy.
        auto& waits = data.IsInMyTown() ? mixer->CanReward : mixer->CanHelp;
        waits.Subscribe(mixer.get(), [](bool value) { SetMixerTipVisible(value); });
        GameManager->TownScenePhase.Subscribe(
            mixer.get(), [model = Ptr<ArtifactMixerData>(mixer)](TownScenePhase phase) {
                if (phase == TownScenePhase::Unactivated) model->Uninstall();
            });
    }
    co_return;
}

Routine ApplyArtifactMixerChanges(List<Ref<Orvo::ArtifactMixerChangeBase>> changes) {
    UpdateArtifactMixerData(changes);
    ApplyArtifactMixer(changes);
    co_return;
}
CHANGE_JOB(ArtifactMixerChangeBase, ApplyArtifactMixerChanges)
TOWN_NOTICE(ArtifactMixerChangeNoti, ArtifiactMixerChageList)

// Returns null if the mixer is unknown, or if `change` is null.
template<class Change> static Ref<ArtifactMixerData> MixerOf(Ref<Change> change) {
    return change ? At(DataManager::Instance().ArtifactMixers, change->ArtifactMixerNo) : nullptr;
}

template<class State> static void ApplyMixerState(ArtifactMixerData& mixer, const State& state) {
    mixer.SetRewardType(state.RewardType);
    mixer.SetRewardItem(state.RewardItem);
    mixer.SetMixerState(state.State);
    mixer.SetFinishAt(state.FinishAt);
}

static void AddMixerModel(Ref<Orvo::ArtifactMixer> record) {
    auto known = MixerOf(record);
    // A mixer that isn't known yet is handed to SetArtifactMixer. A known one is updated in place,
    // so that the subscriptions made in PrepareArtifactMixer stay on the object that is in use.
    if (!known) return SetArtifactMixer({record});
    known->Set(record->ArtifactMixerNo, record->TownRef);
    known->SetSlotCount(record->SlotCount);
    known->SetHelperList(record->HelperInfoList);
    ApplyMixerState(*known, *record);
}

// Returns the changed mixer, or null if it is unknown.
static Ref<ArtifactMixerData> ChangeMixerModel(const Orvo::ArtifactMixerChangeBase& change) {
    Ref<ArtifactMixerData> mixer;
    // Each branch is taken only if its message is present and its mixer is known. A change that
    // holds only a help message for an unknown mixer fails all four tests and leaves `mixer` null.
    if (auto finish = change.ArtifactMixerChangeFinishNow; (mixer = MixerOf(finish))) {
        mixer->SetFinishAt(finish->FinishAt);
    } else if (auto help = change.ArtifactMixerChangeHelp; (mixer = MixerOf(help))) {
        mixer->SetFinishAt(help->FinishAt);
        if (help->HelperInfo) mixer->AddHelperID(help->HelperInfo);
    } else if (auto slot = change.ArtifactMixerChangeSlot; (mixer = MixerOf(slot))) {
        mixer->SetSlotCount(slot->SlotCount);
    } else if (auto state = change.ArtifactMixerChangeState; (mixer = MixerOf(state))) {
        // Removes the helpers, because they belonged to the run that has ended.
        if (state->State == Orvo::ArtifactMixerState::Idle) mixer->SetHelperList(nullptr);
        ApplyMixerState(*mixer, *state);
    }
    return mixer;
}

void UpdateArtifactMixerData(List<Ref<Orvo::ArtifactMixerChangeBase>> changes) {
    for (auto& change : changes) {
        // UpdatedAt is stamped here only for a change that isn't an add and whose mixer was found.
        if (auto add = change->ArtifactMixerChangeAdd)
            AddMixerModel(add->ArtifactMixer);
        else if (auto mixer = ChangeMixerModel(*change))
            mixer->UpdatedAt.SetAndNotify(LocalClock::Now());
    }
}

void ApplyArtifactMixer(List<Ref<Orvo::ArtifactMixerChangeBase>> changes) {
    for (auto& help : ChangesOfKind(changes, &Orvo::ArtifactMixerChangeBase::ArtifactMixerChangeHelp)) {
        auto screen = WidgetManager::Instance().Get<ArtifactMixerStateWidget>();
        if (!MixerOf(help) || !screen || !screen->IsExpanded()) continue;
        screen->SetMixerData(MixerOf(help));
        screen->ResetLayout();
    }
}
}
