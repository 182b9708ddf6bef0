/*
 * Sorts incoming game events by kind into separate stores for dialogs, the system talker and
 * agents, and passes every message on to the registered pollers. OnMessage fills the stores before
 * it calls the pollers, so a callback already finds the event there. CollectPeripheralEvents adds
 * events of its own: it measures how near characters are, at intervals that depend on whether the
 * player has moved. Awake subscribes to the events, and Start empties the stores and restarts the
 * interval.
 */
#include "characters/dialogs/trigger_manager.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/perception_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

void TriggerManager::Awake() { WorldEventManager::Instance().AddEventListener(this); }

void TriggerManager::Start() {
    for (auto* store : {&DialogEvents, &DialogSysEvents, &AgentEvents}) store->Reset();
    lastCollectPeriEventTime = Time::now;
}

// ---- events

bool TriggerManager::OnMessage(Ref<EventBase> msg) {
    if (auto event = As<WorldEvent>(msg)) Record(event);
    // This click isn't a WorldEvent type that Record sorts, so it is stored here, and only for the
    // two dialog stores, not for agents.
    if (auto event = As<WidgetEvent>(msg); event && event->Type() == E_WIDGET_EVENT::TARGET_ACTION_BUTTON_CLICKED) {
        DialogSysEvents.SetTriggered(EventBits::UIAction, msg);
        DialogEvents.SetTriggered(EventBits::UIAction, msg);
    }
    // The check against the live list skips a poller that an earlier callback has just removed.
    // One that is added during the loop gets its first event with the next message.
    for (auto& [id, callback] : std::vector(pollers)) // a copy, because callbacks may add and remove pollers
        if (std::ranges::count(pollers, id, [](auto& poller) { return poller.first; })) callback(msg);
    return false;
}

void TriggerManager::Record(Ref<WorldEvent> event) {
    using enum E_WORLD_EVENT;
    switch (event->Type()) {
    case PLAYER_SPEAK:
    case PLAYER_LEVEL_UP:
    case PLAYER_PHONE_ANSWERED: return RecordInAllStores(EventBits::PlayerAction, event);
    case CHARACTER_SPAWNED:
    case CHARACTER_DESPAWNED:
    case CHARACTER_GAVE:
    case CHARACTER_RECEIVED:
    case CHARACTER_SPEAK:
    case CHARACTER_TALK: return RecordInAllStores(EventBits::CharacterAction, event);
    case UI_STATE_BEAUTYSHOP_ENTER:
    case UI_STATE_BEAUTYSHOP_LEAVE: return RecordInAllStores(EventBits::UIAction, event);
    case TOWN_CONFIGURED:
    case SCENE_PREPARING:
    case SCENE_CHANGED: return RecordInAllStores(EventBits::WorldAction, event);
    case PLAYER_APPROACH_TARGET:
        // While the player isn't approachable, the event is dropped, not kept for later.
        if (UIManager::Instance().IsPlayerApproachable()) DialogEvents.SetTriggered(EventBits::PlayerApproached, event);
        return;
    case CHARACTER_PLAYER_OUT_OF_RANGE: return DialogEvents.SetTriggered(EventBits::PlayerOutOfRange, event);
    default: return;
    }
}

void TriggerManager::RecordInAllStores(EventBits kind, Ref<EventBase> event) {
    for (auto* store : {&DialogSysEvents, &DialogEvents, &AgentEvents}) store->SetTriggered(kind, event);
}

// IDs only count up and aren't reused after a removal, so an old ID can't hit a newer poller.
int64_t TriggerManager::AddEventPoller(Action<Ref<EventBase>> callback) {
    pollers.emplace_back(pollerID, std::move(callback));
    return pollerID++;
}

void TriggerManager::RemoveEventPoller(int64_t id) {
    std::erase_if(pollers, [id](auto& poller) { return poller.first == id; });
}

// ---- characters near the player

void TriggerManager::CollectPeripheralEvents() {
    constexpr int collectionsPerRound = 3; // only the first one in each round checks the characters
    Ptr<CharacterBase> player = AvatarManager::Instance().GetPlayerCharacter();
    // Returns before the timer is touched, so a missing player doesn't use up a turn.
    if (!player) return;
    auto& config = *GameConfig::Dialog;
    // Compares with the position at the last collection, not in the last frame, because lastPos
    // changes only when the interval has passed.
    bool hasMoved = player->currentPosition != lastPos;
    float interval = hasMoved ? config.PeriEventGatheringInterval : config.PeriEventGatheringIntervalOnIdle;
    if (Time::now - lastCollectPeriEventTime < interval) return;
    lastCollectPeriEventTime = Time::now;
    lastPos = player->currentPosition;

    // The index runs 0, 1, 2, 0, and only 0 looks at the characters. With an interval of 0.5
    // seconds, that happens every 1.5 seconds at the earliest.
    bool looksAtCharacters = periEventIndex == 0;
    periEventIndex = (periEventIndex + 1) % collectionsPerRound;
    if (!looksAtCharacters) return;
    for (auto& character : PerceptionManager::Instance().PeripheralCharacters()) {
        if (!character) continue;
        float distance = player->CurrentGridPos().Distance(character->CurrentGridPos());
        // Stored directly instead of through Record, which would file the same event type under
        // PlayerApproached.
        DialogEvents.SetTriggered(EventBits::PlayerInRange,
            New<WorldEvent>(E_WORLD_EVENT::PLAYER_APPROACH_TARGET, std::vector<EventArgument>{character, distance}));
    }
}
