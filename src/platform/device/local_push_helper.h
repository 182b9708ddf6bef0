#pragma once
#include "engine/object/obj.h"

// Reminds the player of what falls due in his town while the game is in the background.
class LocalPushHelper final : public Obj { // TODO the reminders: nothing is listed or handed over yet
public:
    void SetAllPush() {}      // lists them anew
    void SendLocalPush() {}   // hands the list to the hub
    void SendLocalPushEx() {} // those for a player who has not made his avatar
    void CancelAllLocalPush() {}
};
