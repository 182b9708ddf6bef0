/*
 * Takes the player to a quest's NPC, or opens the screen with the quest's steps or reward. A new
 * GUI state is entered only if IsPlayerFree allows it. Otherwise UIManager gets a lambda that
 * calls the same function again later, so the check is repeated then. The ShowQuestReward that
 * takes a quest works out the rewards and leaves the opening to the one that takes QuestRewards.
 */
#include "ui/states/screens/quest_screens.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "features/quests/quest_popups.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_controller.h"

namespace Screens {
void SelectQuestNpc(int32_t npcID, ActionButtonID actionButtonID) {
    auto& ui = UIManager::Instance();
    ui.ChangeToBasicState(); // a screen may be open, because the quest panel stays visible beside it
    auto npc = NPCManager::Instance().GetNPC(npcID);
    bool isPlayerOutdoor = DataManager::Instance().IsOutdoor();
    // From indoors, an outdoor NPC can't be reached directly, so the arrow points to the warp
    // first. The opposite case, an indoor NPC sought from outdoors, goes to ShortCutHelper::Npc
    // below, as does an unknown NPC.
    if (npc && npc->isOutdoor && !isPlayerOutdoor) {
        ShortCutHelper::ShowArrowAtWarp(/*dryRun=*/false);
        return;
    }
    auto known = npc && npc->isOutdoor == isPlayerOutdoor ? ui.ActionCtrl->GetAction(actionButtonID) : nullptr;
    // A new instance, because the controller needs its own for the next tap.
    auto action = known ? known->NewInstance() : nullptr;
    // If there is an action, npc can't be null, because the action is looked up only for an NPC
    // that was found. That is why npc->object can be read here.
    if (!action || action->UpdateTarget(InputTarget::Of(npc->object)) == ActionState::Unavailable) {
        ui.ChangeToBasicState();
        ShortCutHelper::Npc(npcID);
        return;
    }
    // The list must hold just this action before the NPC is selected, so that the selection works
    // with it.
    ui.ActionCtrl->AvailableActions = {action};
    ui.ActionCtrl->OnSelect(npc->object);
}

// Returns false during a tutorial, because the player couldn't press anything on the quest's screen.
static bool IsPlayerFree() {
    auto& ui = UIManager::Instance();
    return ui.IsBasicState() && !ui.IsTutorialMode();
}

void ShowQuestInfo(Ref<QuestData> questData) {
    auto& widgets = WidgetManager::Instance();
    Action<Ptr<QuestInfoWidget>> fill = [questData](auto screen) { screen->data = questData; };
    if (widgets.IsActive(QuestInfoWidget::Id)) {
        auto shown = widgets.Get<QuestInfoWidget>()->data;
        // The same quest leaves the screen as it is. Another quest replaces it without a change of
        // UI state.
        if (shown && shown->refId == questData->refId) return;
        widgets.Hide(QuestInfoWidget::Id);
        widgets.Show<QuestInfoWidget>(fill);
    } else if (IsPlayerFree()) {
        UIManager::Instance().ChangeToGUIView<QuestInfoWidget>(GUIViewOption::NoDim | GUIViewOption::Quest, fill);
    } else {
        UIManager::Instance().OpenInOwnTownWhenFree([=] { ShowQuestInfo(questData); });
    }
}

void ShowQuestReward(Ref<QuestData> quest, Action<> onClick) {
    // The rewards are worked out only when the screen can open. A waiting call keeps the quest
    // itself and works them out later.
    if (IsPlayerFree()) return ShowQuestReward(std::move(onClick), QuestRewards::Of(*quest));
    UIManager::Instance().OpenInOwnTownWhenFree([=] { // the player may have collected it in the meantime
        if (quest->IsClosable() && !quest->IsLocked()) ShowQuestReward(quest, onClick);
    });
}

void ShowQuestReward(Action<> onClick, QuestRewards rewards) {
    if (!IsPlayerFree()) return UIManager::Instance().OpenInOwnTownWhenFree([=] { ShowQuestReward(onClick, rewards); });
    UIManager::Instance().ChangeToGUIView<QuestRewardWidget>(GUIViewOption::HUD, [=](auto screen) {
        screen->rewards = rewards;
        screen->closeHandler = onClick;
    });
}

bool IsRewardShown(const QuestRewards& rewards) {
    auto screen = WidgetManager::Instance().Get<QuestRewardWidget>();
    // Only the NPC and the title are compared, so rewards that agree in both count as the same.
    return screen && screen->IsExpanded() && screen->rewards.NpcID == rewards.NpcID &&
           screen->rewards.Title == rewards.Title;
}
}
