// The first tutorials: the player arrives, meets the neighbours, enters a name, and gets the first quest.
#include "characters/agents/nt_agent_helper.h"
#include "characters/players/player_helper.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"

namespace {
// Plays the opening scenes, in which townspeople walk up to the player, and then the first name
// change and the first quest. Moves started without YIELD run beside the next step, and where it
// matters a later wait lets the figures arrive before they talk. The last two tutorials follow
// saved state: one repeats its talk until a name was changed, the other opens the quest just when
// it is the expected one. The quest panel's lock is released in Finally too, so a stopped tutorial
// doesn't leave it locked.
class T_GreetJames final : public TutorialBase {
    Routine Play() override {
        const Vec2 besideTrain{-17.2f, -21}, beforeHim{-16, -20.5f};
        AimCameraAtPlayer();
        YIELD(WaitUntilPlayerIdle());
        // Not awaited here, so that both figures walk at the same time; the two waits before the
        // talk cover one each. Their goals are 1.3 apart, 1.2 in x and 0.5 in y.
        PlayerHelper::MoveTo(/*run=*/true, New<Reactive::TargetPos>(besideTrain));
        NTAgentHelper::MoveTo(NTAgentHelper::GetAgent(NpcRefID_TrainStation), /*run=*/false, /*lookAtPlayer=*/true,
            New<Reactive::TargetPos>(beforeHim));
        YIELD(WaitForNpc(NpcRefID_TrainStation));
        YIELD(Await(PlayerHelper::WaitUntilArrive()));
        YIELD(Talk(NpcRefID_TrainStation, "t0_greet", /*walksUp=*/true));
        YIELD(Close());
    }
};
TUTORIAL(T_GreetJames)

class T_MeetWiz final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-31, 1.5f}); }

    Routine Play() override {
        const Vec2 wizAtField{-31.5f, 12.5f}, besideField{-33, 11};
        AimCameraAtPlayer();
        PutNpc(NpcRefID_Wiz, {-24.5f, 0});
        PutNpc(NpcRefID_Pierre, {-24.5f, 2.4f}); // beside Wiz on the screen, not behind him
        for (int32_t guide : {NpcRefID_Wiz, NpcRefID_Pierre})
            NTAgentHelper::LookAt(NTAgentHelper::GetAgent(guide), /*step=*/true, New<Reactive::TargetPlayer>());
        YIELD(Talk(NpcRefID_Wiz, "t00_meet", /*walksUp=*/true));
        // Wiz sets off without being waited for, so he runs while Pierre talks.
        MakeNpcRunTo(NpcRefID_Wiz, wizAtField);
        YIELD(Talk(NpcRefID_Pierre, "t00_greet_pierre", /*walksUp=*/true));
        AimCameraAtPlayer();
        // This run is awaited, so Pierre leaves for the farm after the player has arrived.
        YIELD(MakePlayerRunTo(besideField));
        MakeNpcRunTo(NpcRefID_Pierre, PierreAtFarm);
        YIELD(Close());
    }
};
TUTORIAL(T_MeetWiz)

class T_ChangeName final : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override {
        return StandingAt(DataManager::Instance().IsOutdoor() ? Vec2{-31.5f, 11} : Vec2{0, 1});
    }
    Routine Prepare() override { return PrepareAtFarm(); }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        // A player whose count is already above 0 skips the talk. Otherwise it starts over for as
        // long as the count stays 0, for instance when it ended without a new name.
        while (DataManager::Instance().MyAvatar->NicknameChangeCount == 0)
            YIELD(Talk(NpcRefID_Wiz, "t13_finish", /*walksUp=*/true));
        ReturnNpcHome(NpcRefID_Wiz);
        YIELD(Close());
    }
};
TUTORIAL(T_ChangeName)

class T_Quest final : public TutorialBase {
    void Finally() override {
        TutorialBase::Finally();
        SetPanelLock(false);
    }
    static void SetPanelLock(bool locked) {
        if (auto panel = WidgetManager::Instance().Get<QuestWidget>()) panel->tutorialLock = locked;
    }

    Routine Play() override {
        auto quest = QuestManager::Instance().MainQuestData;
        if (quest && quest->IsOpenable() && quest->refId == QuestRefID) YIELD(OpenQuest());
        YIELD(Close());
    }

    static Ptr<SceneObject> QuestSlot() { // null: the player can't press it now
        auto panel = WidgetManager::Instance().Get<QuestWidget>();
        if (!panel || !panel->IsExpanded() || !UIManager::Instance().IsBasicState()) return nullptr;
        auto slot = panel->mainQuestSlot->object;
        return slot->Active() ? slot : nullptr;
    }

    Routine OpenQuest() {
        auto& widgets = WidgetManager::Instance();
        while (!UIManager::Instance().IsBasicState()) YIELD();
        ShowQuestWidget();
        QuestManager::Instance().isUpdated = true;
        while (!QuestSlot()) YIELD();
        SetPanelLock(true);
        PointAt(QuestSlot());
        while (!IsOpen<TargetActionWidget>()) YIELD();

        SetPanelLock(false);
        // Fetched anew at each use, since the widget may close and open again on the way, and the
        // button may be missing.
        auto talk = [&] { return widgets.Get<TargetActionWidget>()->GetButton(ActionButtonID::QuestTalk); };
        while (UIManager::Instance().GetCurrentState() != UIState::Dialog) {
            // With the actions closed, the arrow goes back to the quest slot if it can be pressed;
            // only the dialog ends the loop.
            if (!IsOpen<TargetActionWidget>()) {
                if (auto slot = QuestSlot()) PointAt(slot); // the player turned back on the way
            } else if (talk()) {
                PointAt(talk());
            }
            YIELD();
        }
    }
};
TUTORIAL(T_Quest)
}
