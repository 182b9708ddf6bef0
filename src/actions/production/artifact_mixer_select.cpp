/*
 * Reacts to a tap on the artifact mixer, which runs directly without a menu. In the player's own
 * town, the mixer's state selects one of three screens, and each receives the same mixer data. In
 * another player's town, the tap becomes a request to help, guarded by a lock on the data from
 * sending until the reply.
 */
#include "actions/buildings/building_actions.h"
#include "features/artifact_mixer/artifact_mixer_widget.h"
#include "features/artifact_mixer/mixer_popups.h"
#include "net/net_message_context.h"
#include "requests/production/mixer_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/artifact_mixer_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/landmarks/artifact_mixer.h"

// Opens the screen for the mixer's state if the mixer is the player's own. Otherwise, helps its owner.
class ArtifactMixerSelect final : public TargetActionBaseWithNew<ArtifactMixerSelect> {
public:
    ArtifactMixerSelect() : TargetActionBaseWithNew(ActionButtonID::ArtifactMixer) {}

    void Run() override {
        auto tap = Context();
        auto mixer = ::ArtifactMixer::DataOfThisArea();
        // A mixer without data is treated like a locked one: the selection is dropped, and no
        // screen or effect follows.
        if (!mixer || mixer->IsLocked()) return UIManager::Instance().DeselectObject(); // a request for it is pending
        if (!DataManager::Instance().IsInMyTown())
            Help(mixer);
        else if (mixer->State != Orvo::ArtifactMixerState::Processing)
            Open<ArtifactMixerWidget>(mixer);
        else if (mixer->CanReward.Get())
            Open<ArtifactMixerRewardWidget>(mixer);
        else
            Open<ArtifactMixerStateWidget>(mixer);
        // Reached after a visit too, even if Help only showed an alert.
        BuildingActions::PlayTouchVFX(*tap);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::ArtifactMixer) SetActionRunAsDefault();
    }

    template<class Screen> static void Open(Ref<ArtifactMixerData> mixer) {
        UIManager::Instance().ChangeToGUIView<Screen>(
            GUIViewOption::Default, [mixer](auto screen) { screen->SetMixerData(mixer); });
    }

    static void Help(Ref<ArtifactMixerData> mixer) {
        auto& widgets = WidgetManager::Instance();
        if (!mixer->CanHelp.Get()) return widgets.Alert(AlertMessageType::Info, "Alert_ArtifactMixer_Cannot_Help");
        if (DataManager::Instance().MyAvatar->UpdateTokenLastCount(Blueprint::TokenType::ArtifiactMixerHelp) == 0)
            return widgets.Alert(AlertMessageType::Info, "Alert_ArtifactMixer_not_enough_token");
        // Locking comes last, so a refusal above never leaves the mixer locked. If the lock is
        // already taken, nothing is sent, which keeps a second tap from spending another token.
        // The lock is released through the request's Unlock.
        if (mixer->TryLock()) NetworkHelper::SendArtifactMixerHelp(mixer->ArtifactMixerNo)->Unlock(mixer);
    }
};
TARGET_ACTION(ArtifactMixerSelect, 101)
