#pragma once
#include "engine/object/date_time.h"
#include "engine/object/obj.h"
#include <string>
#include <vector>

// Reminds the player of what falls due in his town while the game is in the background. What there is to be reminded of
// stands in reminders.cpp.
class LocalPushHelper final : public Obj {
public:
    struct PushData {
        DateTime sendAt; // by the server's clock
        std::string pushMsg;
        int category = 0;
        bool ignoreShortTerm = false; // not worth a word when it comes within some minutes
    };

    void SetAllPush();         // lists them anew, as the town is now. While they are handed over, nothing changes
    void SendLocalPush();      // hands the list to the hub, once: the player has left the game
    void SendLocalPushEx();    // for developers: one, a minute from now
    void CancelAllLocalPush(); // the player is here: nothing reminds him, and the list is empty

private:
    std::vector<PushData> pushDataList;
    bool isSendPush = false;
};
