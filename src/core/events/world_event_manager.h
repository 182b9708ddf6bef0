/*
 * Joins a queue of events with streams that other code can subscribe to. SendEvent queues an
 * event, Update or FlushEvents hands it to the listeners, and OnMessage, one of these listeners
 * since Awake, passes chosen events on to the subjects. Without Awake, the streams would get
 * nothing from the queue.
 */
#pragma once
#include "core/events/event_manager.h"
#include "core/game/manager_base.h"
#include "engine/rx/value.h"

// Notifies listeners of what has happened in the game:
//   WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {level});
class WorldEventManager final : public ManagerBase<WorldEventManager>, public IUpdatable, public EventListener {
public:
    void SendEvent(E_WORLD_EVENT type, std::vector<EventArgument> parameters = {});
    void SendEvent(E_WIDGET_EVENT type, std::vector<EventArgument> parameters = {});
    void FlushEvents() { eventManager.Flush(); } // delivers everything that has been sent so far
    template<class T> void AddEventListener(T* listener) { eventManager.AddEventListener(listener); }
    void RemoveEventListener(EventListener* listener) { eventManager.RemoveEventListener(listener); }

    // Reports the new level when the player or the host has levelled up.
    Stream<int32_t> OnLevelUpAsObservable() const { return onLevelUp.AsStream(); }
    // Bypasses the queue: subscribers are notified before this returns, whereas PLAYER_LEVEL_UP
    // reaches the same stream only when its event is delivered.
    void SendOwnerLevelUp(int32_t level) { onLevelUp.OnNext(level); }
    Stream<Ref<EventBase>> OnSceneBeforeChangingAsObservable() const { return onSceneBeforeChanging.AsStream(); }
    // Subscribers get the whole event and read its parameter with GetParam. They are notified
    // before onResetPhysicsOutdoors is raised for the same event.
    Stream<Ref<EventBase>> OnScenePrepareAsObservable() const { return onScenePrepare.AsStream(); }
    Stream<Unit> OnResetPhysicsOutdoorsAsObservable() const { return onResetPhysicsOutdoors.AsStream(); }
    Stream<Unit> OnTownConfiguredAsObservable() const { return onTownConfigured.AsStream(); }

    void Awake() override { eventManager.AddEventListener(this); }
    void Update() override { eventManager.Update(); }
    void UnloadGame() override { eventManager.ClearEvents(); }
    bool OnMessage(Ref<EventBase> msg) override;

private:
    EventManager eventManager;
    Subject<int32_t> onLevelUp;
    Subject<Ref<EventBase>> onSceneBeforeChanging, onScenePrepare;
    Subject<Unit> onResetPhysicsOutdoors, onTownConfigured;
};
