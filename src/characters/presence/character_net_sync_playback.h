#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "protocol/record.h"
#include <deque>

// Replays the routes of another player on their character, one after another in order of arrival, however long each
// takes. route_replays.cpp defines what each kind of route does.
class CharacterNetSyncPlayback final : public Component {
public:
    // Consecutive routes with the same ID are one action, unless the ID is 0. If several single moves are waiting, only
    // the newest is walked. `spawnAction`: the character takes the route's final pose immediately.
    void Add(int64_t syncID, Ref<Record> route, bool spawnAction);
    void PlaySpawnAction(const Orvo::SpawnAction& action); // replaces the waiting routes and the running one
    void Flush();                                          // drops the waiting routes and the running one

    // Starts the next route, unless one is running, the character is getting on or off a prop, or the town is loading.
    void Playback();
    // Ends the running route. The next one starts immediately, or with `inNextFrame` in the next frame.
    void DequeueAndPlayback(bool inNextFrame);
    // Returns an action that ends the route that is running now. Calling it again, or after Flush, does nothing.
    Action<> GetContinueAction();

    void Update() override;
    void OnDisable() override { Flush(); }

private:
    struct SyncPayload { // the routes of one action
        int64_t syncID;
        bool spawnAction;               // true: the character takes the first route's final pose immediately
        std::deque<Ref<Record>> routes; // never empty; the first may be running
    };

    bool CanBegin() const;
    void SkipSuccessiveMoves();
    void ReplayFirst();

    std::deque<SyncPayload> payloads;
    bool isReplaying = false; // the first route of the first action is running
    int64_t replayNo = 0;     // increases with each route that starts
    bool started = false;     // Update has run
    bool isInPlayback = false;
};
