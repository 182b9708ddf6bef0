/*
 * Offers a talk with an NPC and brings the player to it. Decide filters out NPCs that can't talk
 * now, and takes from the NPC's row whether talking is the default or one choice among others. Run
 * enters a state that walks the player there and calls Address on arrival, which announces the
 * player by an event and later ends the walking state if nothing has replaced it.
 */
#include "characters/dialogs/talk/talk.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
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

// The player walks up to an NPC, whose script then begins a talk.
class NpcActionTalk final : public TargetActionBaseWithNew<NpcActionTalk> {
public:
    NpcActionTalk() : TargetActionBaseWithNew(ActionButtonID::Talk) {}

    void Run() override {
        constexpr float talkingDistance = 1.5f;
        auto& ui = UIManager::Instance();
        // The walk replaces the current state, so it may start only from the basic one, and only
        // while there is still a target.
        if (ui.IsBasicState() && Context()->target())
            ui.ChangeState(New<UIStateFocusTargetAndMoveTo>(
                Context()->target(), talkingDistance, [](Ptr<SceneObject> npc) { Address(npc); }));
    }

protected:
    // TODO unavailable while QuestManager::HasTalk says that a quest waits at this NPC
    void Decide(const InputTarget& tap) override {
        auto talk = tap.idType() == IdentifierType::Npc ? tap.target->Get<Talk>() : nullptr;
        if (!talk || !talk->Enabled()) return;
        auto row = Row<Blueprint::Npc>(tap.identity->refID);
        // An NPC beyond the bridge offers no talk until the player's level opens it.
        if (row->BeyondBridge && !IsBridgeOpen()) return;
        // The default action wins: if Talk is both the default and in the list, it runs as the
        // default.
        if (row->DefaultActionString == Blueprint::Action::Talk)
            SetActionRunAsDefault();
        else if (std::ranges::count(OrEmpty(row->ActionStrings), Blueprint::Action::Talk))
            SetActionActive();
    }

private:
    static bool IsBridgeOpen() {
        // The permit level itself is enough: with a permit level of 10, the bridge is open at 10
        // and closed at 9.
        return DataManager::Instance().Resident->Level >=
               BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Bridge);
    }

    // Only a dialog would end the state of walking there, and the NPC may have nothing to say.
    static void Address(Ptr<SceneObject> npc) {
        constexpr float timeToAnswer = 0.5f;
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_APPROACH_TARGET, {npc});
        Ptr<UIStateBase> walking = UIManager::Instance().GetUIStateBase();
        AvatarManager::Instance().GetPlayerCharacter()->After(timeToAnswer, [walking] {
            auto& ui = UIManager::Instance();
            // The same state after half a second means that no dialog took over, so the player is
            // released. Any other state belongs to someone else and must not be ended here.
            if (walking == Ptr<UIStateBase>(ui.GetUIStateBase())) ui.ChangeToBasicState();
        });
    }
};
TARGET_ACTION(NpcActionTalk, 13)
