/*
 * Holds the dialog scripts of one speaker and decides which of their triggers may start a talk
 * now. Load finds the scripts by the kind of speaker, collects their triggers, prepares the
 * blackboard and registers with the DialogManager. MatchingTriggers then filters the triggers for
 * given events. In the town, disabling the object marks the scripts as expired, and enabling it
 * loads them again. A trigger that is being tracked stays blocked until the player has walked away
 * or the object is enabled again.
 */
#include "characters/dialogs/talk/talk.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/dialog_trigger_checker.h"
#include "characters/dialogs/dialog_trigger_status.h"
#include "characters/dialogs/variables/script_variables.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/dialog_storage.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "scripting/dialog/dialog_executor.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "world/objects/identity.h"

COMPONENT(Talk, Component)

// Returns the names of the speaker's scripts. For an NPC without a row, returns nothing and logs an error.
static std::optional<std::vector<std::string>> ScriptNamesOf(const Identity& identity) {
    using Names = std::vector<std::string>;
    // An empty list and no list differ for Load: with an empty list, the speaker counts as loaded
    // but has nothing to say; without a list, Load stops early.
    auto id = identity.ID();
    if (id.Type == IdentifierType::Avatar) return Names{IsMe(id.No) ? "Player" : "Friend"};
    if (id.Type == IdentifierType::Talktree) return Names{"TalkTree"};
    if (id.Type != IdentifierType::Npc) return Names{"System"};
    if (auto row = Row<Blueprint::Npc>(identity.refID)) {
        auto files = OrEmpty(row->DialogFiles);
        return Names(files.begin(), files.end());
    }
    QCon::LogError(
        identity.refID == 0 ? "RefID is invalid" : "Cannot find Npc Orvo.Blueprint. RefID={0}", identity.refID);
    return std::nullopt;
}

Talk::Talk() : Blackboard(New<BehaviorTree::Blackboard>()) {}

Talk::~Talk() = default;

void Talk::OnEnable() {
    // Only renews what was loaded before; the first Load has to come from outside.
    if (loaded && resourceExpired) Load();
    DiscardInRange();
}

void Talk::OnDisable() {
    // Without a finished load there is nothing to take back, and an expired one has already been
    // removed from the manager.
    if (!loaded || resourceExpired || !GameManager->IsTownScene()) return;
    DialogManager::Instance().RemoveTalk(this);
    resourceExpired = true;
}

void Talk::Load() {
    if (GameManager->IsMapToolMode()) return;
    identity = GetOrAdd<Identity>();
    actor = Get<PhysicalObject>();
    resources.clear();
    Blackboard->Clear();
    // Counts loading as a talk, so peripheral triggers stay quiet for the first TalkInterval.
    LastTalkTime = Time::now;
    auto names = ScriptNamesOf(*identity);
    for (auto& name : names.value_or(std::vector<std::string>()))
        if (!name.empty()) AddDialogResource(name);
    // Runs even if no names were found, so that triggers of an earlier load don't remain.
    MakeTriggerStatusList();
    if (!names) return;
    if (!resources.empty()) {
        // The order matters: initializers work on this blackboard, so the variables are bound
        // first, and the manager gets to know the speaker only when both are done.
        ScriptVariables::BindForTalk(*Blackboard);
        RunInitializers();
        DialogManager::Instance().AddTalk(this);
    }
    loaded = true;
    resourceExpired = false;
}

void Talk::AddDialogResource(const std::string& name) {
    auto& storage = DialogStorage::Instance();
    try {
        // Takes a script that is already in the storage before loading it. A broken or absent
        // script is logged and left out; the speaker's other scripts still load.
        if (auto resource = storage.Contains(name) ? storage.GetDialog(name) : storage.Load(name))
            return resources.push_back(resource);
    } catch (const std::invalid_argument& broken) {
        QCon::LogError(broken.what());
    }
    QCon::LogWarning("Cannot load dialog resource: " + name);
}

void Talk::MakeTriggerStatusList() {
    dialogTriggers.clear();
    eventBitMask = EventBits::None;
    for (auto& resource : resources)
        for (auto& trigger : resource->Triggers()) {
            dialogTriggers.push_back(New<DialogTriggerStatus>(trigger));
            // The union of the events that any trigger waits for.
            eventBitMask |= dialogTriggers.back()->EventBitMask;
        }
    // Highest priority first. The sort is stable, so equal priorities keep the order of the
    // scripts: 1, 5, 5 becomes 5, 5, 1 with the earlier 5 in front.
    std::ranges::stable_sort(dialogTriggers, std::greater(), [](auto& status) { return status->Priority(); });
}

void Talk::RunInitializers() {
    for (auto& resource : resources)
        for (auto& initializer : resource->Initializers()) {
            // Each initializer runs in its own context, but all share the speaker's blackboard, so
            // later ones see what earlier ones have set. A failed one is logged and the next still
            // runs.
            auto context = Zavivuvev::DialogExecutor::CreateContext(initializer);
            context->Blackboard = Blackboard;
            // Initializers can't wait, so only an exception needs to be handled.
            if (Zavivuvev::DialogExecutor::Run(context) == BehaviorTree::FlowControl::Exception)
                LogFault(" : " + context->Message(), *context->ReturnedNode());
        }
}

// Builds fresh trigger states from the scripts in memory, without running the initializers again.
void Talk::Refresh() {
    if (loaded && !resourceExpired) MakeTriggerStatusList();
}

void Talk::LogFault(const std::string& what, const BehaviorTree::Node& node) const {
    QCon::LogError("[" + object->name + "] DialogException" + what + " (" + node.Place + ")");
}

std::vector<Ref<DialogTriggerStatus>> Talk::MatchingTriggers(const DialogEventStorage& events, bool onlyForcedTrigger) {
    if (isSilent) return {};
    // Affects only peripheral triggers. If the last talk was at 100 and the interval is 5, they
    // are held back until 105.
    bool keepsQuiet =
        DialogManager::Instance().DialogNow() || Time::now < LastTalkTime + GameConfig::Dialog->TalkInterval;
    std::vector<Ref<DialogTriggerStatus>> matched;
    for (auto& status : dialogTriggers) {
        if ((status->IsPeripheral() && keepsQuiet) || status == lastInRangeBubbleTalk) continue;
        if (onlyForcedTrigger && !status->triggerNode->IsForced()) continue;
        if (DialogTriggerChecker::TestWaitCondition(events, status->EventBitMask, *status, *this) &&
            status->CanTrigger())
            matched.push_back(status);
    }
    // Keeps the order of dialogTriggers, so the first match has the highest priority.
    return matched;
}

void Talk::TrackPlayerInRange(Ref<DialogTriggerStatus> triggerStatus) {
    lastInRangeBubbleTalk = triggerStatus;
    // One routine is enough: if it is already running, it goes on and will release the new trigger
    // as well.
    if (!resources.empty()) StartUnlessRunning(tracking, WaitUntilPlayerLeaves());
}

void Talk::DiscardInRange() { lastInRangeBubbleTalk = nullptr; }

Routine Talk::WaitUntilPlayerLeaves() {
    auto isInRange = [self = Ptr(this)] {
        auto player = AvatarManager::Instance().GetPlayerCharacter();
        // A missing player or actor counts as out of range, so the routine ends instead of waiting
        // forever.
        return player && self->actor &&
               player->CurrentGridPos().Distance(self->actor->CurrentGridPos()) <=
                   GameConfig::Dialog->TalkOutOfRangeDistance;
    };
    // Waits before the first check, so the trigger stays blocked for at least one interval.
    do {
        YIELD(WaitForRealSeconds(GameConfig::Dialog->TalkTrackingInterval));
    } while (isInRange());
    DiscardInRange();
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_PLAYER_OUT_OF_RANGE, {object});
}

// "#x" looks for "x" only in the part of the tree that `from` belongs to: with root > A > B > C, a
// search from C covers A and what is below it. Without "#", the scripts are searched in loading
// order and the first hit wins. `from` must not be null; the result is null if nothing was found.
Ref<BehaviorTree::Node> Talk::FindNode(Ref<BehaviorTree::Node> from, const std::string& refID) const {
    if (refID.starts_with('#')) {
        auto outermost = from;
        while (outermost->Parent() && outermost->Parent()->Parent()) outermost = Ref(&*outermost->Parent());
        if (auto found = Zavivuvev::DialogExecutor::FindNode(outermost, refID.substr(1))) return found;
    } else {
        for (auto& resource : resources)
            if (auto found = Zavivuvev::DialogExecutor::FindNode(resource->Root, refID)) return found;
    }
    QCon::LogError(
        "Cannot find RefID=" + refID + " in " + identity->GetUIName() + "'s resources (" + from->Place + ")");
    return nullptr;
}
