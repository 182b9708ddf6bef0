/*
 * Events are matched against the triggers of the registered Talks, the matches are sorted, and
 * each accepted one runs to its end as a trigger dialog. Update feeds in the events collected by
 * TriggerManager, whereas SpeakMessage and PlayerSpeak wrap a single event in a storage of their
 * own and process it immediately, leaving the collected ones alone. The system talker has separate
 * events and takes no part in the checks of distance and place.
 */
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/dialog_trigger_status.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/dialogs/trigger_dialog.h"
#include "characters/dialogs/trigger_manager.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "engine/object/scene.h"
#include "foundation/log/log_channels.h"
#include "scripting/dialog/dialog_nodes.h"
#include "scripting/variables/blackboard_variable_base.h"
#include "state/data_manager.h"
#include "world/objects/identity.h"

namespace {
struct TriggeredCandidate {
    Ptr<Talk> talk;
    Ref<DialogTriggerStatus> status;
    float distance = 0; // the distance to the player on the ground
};

// Compares one criterion after another, and a later one counts only if the earlier ones are equal.
// A trigger with quest priority 1 and priority 0 thus precedes one with quest priority 0 and
// priority 500.
bool RunsBefore(const TriggeredCandidate& first, const TriggeredCandidate& second) {
    auto &a = *first.status, &b = *second.status;
    if (a.QuestPriority != b.QuestPriority) return a.QuestPriority > b.QuestPriority;
    if (a.Priority() != b.Priority()) return a.Priority() > b.Priority();
    if (a.EventPriority != b.EventPriority) return a.EventPriority > b.EventPriority;
    auto conditions = [](auto& status) { return status.triggerNode->WaitNode->Conditions.size(); };
    // For the same kind of event, the trigger with more conditions is the more specific one, so it
    // precedes a general one that has none.
    if (a.EventBitMask == b.EventBitMask && conditions(a) != conditions(b)) return conditions(a) > conditions(b);
    return first.distance < second.distance;
}

bool MayAnswer(Ptr<Talk> talk, const PhysicalObject& player, int64_t speakerID) {
    if (!talk || !talk->identity || !talk->actor || !talk->object->Active()) return false;
    auto id = talk->identity->ID();
    if (id.Type == IdentifierType::Undefined) return false;
    if (speakerID != 0 && id != InstanceID{IdentifierType::Avatar, speakerID}) return false;
    // Measured in space from object to object, unlike the distance on the ground that is used for
    // sorting.
    float distance = Length(talk->object->WorldPosition() - player.object->WorldPosition());
    return talk->actor->isOutdoor == DataManager::Instance().IsOutdoor() &&
           distance <= GameConfig::Dialog->DialogMaxDistance;
}

int DialogPriorityOf(const DialogTriggerStatus& status, bool mandatoryEvent) {
    if (mandatoryEvent) return DialogBase::PriorityMandatory;
    // The sum is made in 64 bits and then capped, so a very high priority can't wrap around to a
    // negative one. A forced trigger of priority 100 gets 250. A mandatory event doesn't add to
    // the priority but replaces it, so 500 becomes 300.
    int64_t raise = status.triggerNode->IsForced() ? DialogBase::PriorityForced : 0;
    return int(std::min<int64_t>(status.Priority() + raise, INT32_MAX));
}

EventStorage SpokenEvent(EventBits kind, std::vector<EventArgument> parameters) {
    EventStorage events;
    events.SetTriggered(kind, New<WorldEvent>(E_WORLD_EVENT::CHARACTER_SPEAK_MESSAGE, std::move(parameters)));
    return events;
}
}

void DialogManager::AddTalk(Ptr<Talk> talk) {
    RemoveTalk(nullptr); // removes destroyed Talks
    // A Talk listed twice would offer its triggers twice for the same event.
    if (std::ranges::count(talks, talk)) return DCon::LogWarning("Skip (@AddTalk)");
    talks.push_back(talk);
}

void DialogManager::SpawnSystemTalk() {
    constexpr char name[] = "System Talker";
    if (Scene::Find(name)) return;
    auto talker = SceneObject::Create(name);
    talker->Add<Identity>();
    sysTalk = talker->Add<Talk>();
}

void DialogManager::ExecuteSystemTriggers() {
    auto& events = TriggerManager::Instance().DialogSysEvents;
    if (!sysTalk || events.GetCount() == 0) return;
    Guard("the system talker's triggers", [&] {
        std::vector<TriggeredCandidate> matched;
        for (auto& status : sysTalk->MatchingTriggers(events, /*onlyForcedTrigger=*/false))
            matched.push_back({sysTalk, status});
        std::ranges::stable_sort(matched, RunsBefore);
        // Every match runs here, peripheral or not. All candidates have distance 0, so ties keep
        // the order in which the triggers were found.
        for (auto& candidate : matched) New<SysTriggerDialog>(sysTalk, candidate.status, events)->RunToEnd();
    });
    // Done outside the guarded block, so that events whose trigger failed aren't tried again in
    // the next frame. TimedOut events stay in the storage.
    events.ResetExcept(EventBits::TimedOut);
}

void DialogManager::ExecuteNormalTriggers() {
    auto& events = TriggerManager::Instance().DialogEvents;
    if (events.Bits() == EventBits::None) return;
    Guard("the dialogs' triggers", [&] { TriggerDialogEvents(events, {}); });
    events.Reset();
}

bool DialogManager::TriggerDialogEvents(EventStorage& events, TriggerPass pass) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return false;
    std::vector<TriggeredCandidate> matched;
    // All matches are collected before the first one runs, because a running script may add or
    // remove Talks, which would invalidate this loop over them.
    for (auto& talk : talks) {
        if (!MayAnswer(talk, *player, pass.speakerID)) continue;
        for (auto& status : talk->MatchingTriggers(events, pass.onlyForcedTrigger)) {
            status->dialogPriority = DialogPriorityOf(*status, pass.mandatoryEvent);
            matched.push_back({talk, status, player->DistanceTo(*talk->actor)});
        }
    }
    std::ranges::stable_sort(matched, RunsBefore);
    for (auto& [talk, status, distance] : matched) {
        if (status->IsPeripheral() && status != matched.front().status) continue; // only the best match makes a remark
        status->SetTriggered();
        New<TriggerDialog>(talk, status, events)->RunToEnd();
    }
    // The first match is never skipped, so a non-empty list means that at least one trigger has
    // run.
    return !matched.empty();
}

void DialogManager::SpeakMessage(std::string messageID) { SpeakMessage(messageID, nullptr); }

void DialogManager::SpeakMessage(std::string messageID, Ref<BlackboardVariableBase> targetVar) {
    // The old bubble ends first, so it doesn't hold up what the message triggers.
    StopBubbleTalk();
    auto events = SpokenEvent(EventBits::SpeakMessage, {messageID, targetVar});
    TriggerDialogEvents(events, {.onlyForcedTrigger = true, .mandatoryEvent = true});
}

void DialogManager::PlayerSpeak(std::string message) {
    auto events = SpokenEvent(EventBits::ChatMessage, {DataManager::Instance().MyAvatarID, message});
    TriggerDialogEvents(events, {.mandatoryEvent = true});
}
