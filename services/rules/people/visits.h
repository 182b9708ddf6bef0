// Simulated players who visit a player at home.
#pragma once
#include "engine/object/fn.h"
#include "services/rules/rule.h"

namespace Rules {
// Me() is a simulated player who has just entered the Town() of a player. Listeners add what visitors do there.
struct VisitorArrived {
    int64_t visitor;
};

// Me() is a simulated visitor, and has received a notification with `change`. Call `reply` to answer it with a request
// after a few seconds. The visitor then stays for a few more minutes, in case the chat continues:
//   ON(VisitorNotified) {
//       if (As<OneToOneChatChangePropose>(event.change)) event.reply(3, Make<OneToOneChatProposeReplyReq>(...));
//   }
struct VisitorNotified {
    int64_t visitor;
    Ref<Record> change;
    Action<double, Ref<Record>> reply;
};

int64_t PickVisitor(); // who visits Me() at home now; 0: nobody, for example because the player is new or busy
}
