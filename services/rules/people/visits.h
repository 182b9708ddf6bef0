// Simulated players who come to see a player at home.
#pragma once
#include "engine/object/fn.h"
#include "services/rules/rule.h"

namespace Rules {
// Me() is one of the cast, and has just come into the Town() of a player: each subject says what he does there.
struct Visiting {
    int64_t visitor;
};

// Me() is on a visit, and one of the changes that he is told of is this. He may answer it with a request, some seconds later,
// and then stays for some minutes more, as in a talk:
//   ON(Overheard) {
//       if (As<OneToOneChatChangePropose>(event.change)) event.reply(3, Make<OneToOneChatProposeReplyReq>(...));
//   }
struct Overheard {
    int64_t visitor;
    Ref<Record> change;
    Action<double, Ref<Record>> reply;
};

int64_t WhoComes(); // to see Me() at home; 0: nobody now, as he is new here, or busy
}
