// Actions that send the player to an NPC and start a dialog: about a quest, about an order, or from the NPC's script.
#include "characters/agents/agent_manager.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "features/orders/time/time_order_dialog.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/views/people_states.h"
#include "world/objects/identity.h"
#include <algorithm>

// Hands the NPC, the distance and the callback to a state that walks the player there and then
// starts the talk. Does nothing if the NPC is null or if the UI is in any state but the basic one,
// so a walk can't interrupt another screen. The callback runs later, when quests and orders may
// have changed.
static void WalkUpTo(Ptr<SceneObject> npc, Action<Ptr<SceneObject>> beginTalk) {
    constexpr float talkingDistance = 1.5f;
    auto& ui = UIManager::Instance();
    if (ui.IsBasicState() && npc) ui.ChangeState(New<UIStateFocusTargetAndMoveTo>(npc, talkingDistance, beginTalk));
}

// Returns true for an NPC who can speak, and whom the player can reach.
static bool CanTalkTo(const InputTarget& tap) {
    // The type is tested first, so the component is looked up only on NPCs. Anything else ends as
    // null and is refused below.
    auto talk = tap.idType() == IdentifierType::Npc ? tap.target->Get<Talk>() : nullptr;
    if (!talk || talk->isSilent) return false;
    int bridgeLevel = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Bridge);
    // The level matters only for NPCs whose row says they live beyond the bridge. If the bridge
    // needed level 10, a player at level 9 could talk to everyone but them.
    return !Row<Blueprint::Npc>(tap.identity->refID)->BeyondBridge ||
           DataManager::Instance().Resident->Level >= bridgeLevel;
}

// Returns true if the NPC wants to talk about `task`, which is the term quest or the time order, and may be null.
template<class Task> static bool WaitsAtNpc(Ref<Task> task, const InputTarget& tap) {
    // The task is tested for null before it is asked whether it has a talk for this NPC's row.
    return tap.IsOfKindInOwnTown(IdentifierType::Npc) && task && task->HasTalk(tap.identity->refID);
}

// If the task has expired while the player was walking to the NPC, ends the walking state and returns true.
template<class Task> static bool EndWalkIfExpired(Ref<Task> task, Ptr<SceneObject> npc) {
    // Callers pass the task as it is on arrival, not as it was at the tap. It may be null by then,
    // or a different one that has nothing to say at this NPC, and both count as expired.
    if (task && task->HasTalk(npc->Get<Identity>()->refID)) return false;
    // No dialog will follow to replace the walking state, so it has to be left here.
    UIManager::Instance().ChangeToBasicState();
    return true;
}

class NpcActionTermQuestTalk final : public TargetActionBaseWithNew<NpcActionTermQuestTalk> {
public:
    NpcActionTermQuestTalk() : TargetActionBaseWithNew(ActionButtonID::TermQuestTalk) {}
    std::string GetBackground() const override { return "ActionIcon_NBg3On"; }

    void Run() override {
        // The lambda captures nothing and asks QuestManager for the quest on arrival, so the
        // dialog can't show one that ended on the way.
        WalkUpTo(Context()->target(), [](Ptr<SceneObject> npc) {
            auto quest = QuestManager::Instance().TermQuestData;
            if (!EndWalkIfExpired(quest, npc))
                QuestPage::TalkTo(npc->Get<Identity>())->Get<TermQuestDialog>()->SetTermQuest(quest);
        });
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (WaitsAtNpc(QuestManager::Instance().TermQuestData, tap)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionTermQuestTalk, 10)

class NpcActionTimeTalk final : public TargetActionBaseWithNew<NpcActionTimeTalk> {
public:
    NpcActionTimeTalk() : TargetActionBaseWithNew(ActionButtonID::TimeTalk) {}
    std::string GetBackground() const override { return "ActionIcon_NBg3On"; }

    void Run() override {
        WalkUpTo(Context()->target(), [](Ptr<SceneObject> npc) {
            // Read again on arrival for the same reason as the term quest above.
            auto order = QuestManager::Instance().TimeOrderData;
            if (!EndWalkIfExpired(order, npc))
                QuestPage::TalkTo(npc->Get<Identity>())->Get<TimeOrderDialog>()->SetTimeOrder(order, /*boxNo=*/0);
        });
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (WaitsAtNpc(QuestManager::Instance().TimeOrderData, tap)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionTimeTalk, 11)

class NpcActionQuestTalk final : public TargetActionBaseWithNew<NpcActionQuestTalk> {
public:
    NpcActionQuestTalk() : TargetActionBaseWithNew(ActionButtonID::QuestTalk) {}
    // Depends on the quest that Decide has stored, so the background is right only after Decide
    // has run for the tapped NPC.
    std::string GetBackground() const override { return As<MainQuestData>(questData) ? "ActionIcon_NBg4On" : ""; }

    void Run() override {
        // The quest is captured by value. The talk is therefore about the quest offered at the
        // tap, even if questData is set again during the walk.
        WalkUpTo(Context()->target(), [quest = questData](Ptr<SceneObject> npc) {
            QuestManager::Instance().DoQuestTalk(npc->Get<Identity>(), quest);
        });
    }

protected:
    void Decide(const InputTarget& tap) override {
        // An NPC who is running off to disappear can't be walked up to, so no quest talk is
        // offered.
        if (!CanTalkTo(tap) || AgentManager::Instance().GetCurrentState(tap.ID()) == "OutdoorFixed_RunAndDisappear")
            return;
        // Stored for GetBackground and Run. If the NPC has no quest to talk about, this is null
        // and the action stays off.
        questData = QuestManager::Instance().GetQuestTalk(tap.identity->refID);
        if (questData) SetActionActive();
    }

private:
    Ref<QuestData> questData;
};
TARGET_ACTION(NpcActionQuestTalk, 12)

class NpcActionTalk final : public TargetActionBaseWithNew<NpcActionTalk> {
public:
    NpcActionTalk() : TargetActionBaseWithNew(ActionButtonID::Talk) {}

    void Run() override {
        WalkUpTo(Context()->target(), [](Ptr<SceneObject> npc) { Address(npc); });
    }

protected:
    void Decide(const InputTarget& tap) override {
        // A quest or order talk takes precedence: ordinary talk isn't offered while QuestManager
        // has something for this NPC.
        if (!CanTalkTo(tap) || QuestManager::Instance().HasTalk(tap.identity->refID)) return;
        auto row = Row<Blueprint::Npc>(tap.identity->refID);
        const bool isOneOfMany = std::ranges::count(OrEmpty(row->ActionStrings), Blueprint::Action::Talk) > 0;
        // Take an NPC who lists Talk but has another default action. In the player's own town,
        // Talk becomes a button beside the others, while in another player's town it runs at once.
        // An NPC with Talk neither as default nor in the list gets no action here.
        if (row->DefaultActionString == Blueprint::Action::Talk ||
            (isOneOfMany && !tap.IsOfKindInOwnTown(IdentifierType::Npc)))
            SetActionRunAsDefault(); // in another player's town, talking is the only action
        else if (isOneOfMany)
            SetActionActive();
    }

private:
    // Speaks to the NPC, who may have nothing to say. If no dialog follows, ends the walking state.
    static void Address(Ptr<SceneObject> npc) {
        constexpr float timeToAnswer = 0.5f;
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_APPROACH_TARGET, {npc});
        Ptr<UIStateBase> walking = UIManager::Instance().GetUIStateBase();
        // The state object itself is compared, not its type. If it is still the current one after
        // half a second, nothing has replaced it, and the player is released to the basic state.
        // If another state has taken over in the meantime, it is left alone.
        AvatarManager::Instance().GetPlayerCharacter()->After(timeToAnswer, [walking] {
            auto& ui = UIManager::Instance();
            if (walking == Ptr<UIStateBase>(ui.GetUIStateBase())) ui.ChangeToBasicState();
        });
    }
};
TARGET_ACTION(NpcActionTalk, 13)
