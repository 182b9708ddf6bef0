#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "protocol/record.h"
#include <deque>

// On the character of another player: replays that player's routes one after another, in the order of their arrival,
// however long each takes. What each kind of route does stands in route_replays.cpp.
class CharacterNetSyncPlayback final : public Component {
public:
    // Routes in a row with one id, unless that is 0, are one action. Of moves that wait by themselves, only the newest
    // is walked. spawnAction: the character is shown in the route's last pose at once.
    void Add(int64_t syncID, Ref<Record> route, bool spawnAction);
    void PlaySpawnAction(const Orvo::SpawnAction& action); // in place of all that waits
    void Flush();                                          // forgets what waits, and what is being replayed

    // Begins with the next route; not while one is under way, the character gets on or off a prop, or the town loads.
    void Playback();
    // Ends the route under way. releaseCallStack: the next one waits for the next frame.
    void DequeueAndPlayback(bool releaseCallStack);
    // Ends the route that is under way now. Called again, or after a Flush, it does nothing.
    Action<> GetContinueAction();

    void Update() override;
    void OnDisable() override { Flush(); }

private:
    struct SyncPayload { // the routes of one action
        int64_t syncID;
        bool spawnAction;               // of the first
        std::deque<Ref<Record>> routes; // never none; the first may be under way
    };

    bool CanBegin() const;
    void SkipSuccessiveMoves();
    void ReplayFirst();

    std::deque<SyncPayload> payloads;
    bool isReplaying = false; // the first route of the first action is under way
    int64_t replayNo = 0;     // another one for each route that begins
    bool started = false;     // it has had its first frame
    bool isInPlayback = false;
};
