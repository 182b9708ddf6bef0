#pragma once
#include "engine/object/date_time.h"
#include "engine/object/obj.h"
#include <string>
#include <vector>

// Shows notifications about what becomes due in the player's town while the game is in the background. The kinds of
// reminders are in reminders.cpp.
class LocalPushHelper final : public Obj {
public:
    struct PushData {
        DateTime sendAt; // by the server's clock
        std::string pushMsg;
        int category = 0;
        bool ignoreShortTerm = false; // true: skipped if it is due within a few minutes
    };

    // Updates the list of notifications. Does nothing between SendLocalPush and CancelAllLocalPush.
    void SetAllPush();
    void SendLocalPush();      // call this when the player leaves the game: passes the list to the hub, once
    void SendLocalPushEx();    // for developers: shows a test notification in one minute
    void CancelAllLocalPush(); // call this when the player returns: cancels all notifications and empties the list

private:
    std::vector<PushData> pushDataList;
    bool isSendPush = false;
};
