/*
 * Puts world and widget events into one queue and, when they are delivered, turns a few world
 * events into values on streams. The two SendEvent functions only wrap and enqueue, so a sender
 * doesn't wait for the listeners. OnMessage is called back by that same queue and picks out the
 * events that have a stream.
 */
#include "core/events/world_event_manager.h"
#include "core/events/scene_changed_event_args.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

void WorldEventManager::SendEvent(E_WORLD_EVENT type, std::vector<EventArgument> parameters) {
    eventManager.SendEvent(New<WorldEvent>(type, std::move(parameters)));
}

void WorldEventManager::SendEvent(E_WIDGET_EVENT type, std::vector<EventArgument> parameters) {
    eventManager.SendEvent(New<WidgetEvent>(type, std::move(parameters)));
}

// Returns true if the player is going back to the outdoor scene of the same town.
static bool IsSameTownAgain(const EventBase& scenePreparing) {
    auto outdoor = scenePreparing.GetParam<Ref<OutdoorSceneChangedEventArgs>>(0);
    auto town = DataManager::Instance().Town;
    return outdoor && town && outdoor->prevTownID == town->ID && outdoor->prevTownRefID == town->TownRefID;
}

bool WorldEventManager::OnMessage(Ref<EventBase> msg) {
    auto event = As<WorldEvent>(msg);
    if (!event) return false;
    switch (event->Type()) {
    // The sender has to pass exactly an int16_t: GetParam throws for another integer type, even
    // for the int32_t that the stream carries.
    case E_WORLD_EVENT::PLAYER_LEVEL_UP: onLevelUp.OnNext(event->GetParam<int16_t>(0)); break;
    case E_WORLD_EVENT::TOWN_CONFIGURED: onTownConfigured.OnNext({}); break;
    case E_WORLD_EVENT::SCENE_PREPARING:
        onScenePrepare.OnNext(event);
        if (IsSameTownAgain(*event)) onResetPhysicsOutdoors.OnNext({});
        break;
    case E_WORLD_EVENT::SCENE_BEFORE_CHANGING: onSceneBeforeChanging.OnNext(event); break;
    default: break;
    }
    return false;
}
