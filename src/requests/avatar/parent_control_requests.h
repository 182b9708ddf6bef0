// The lock that parents put on parts of the game. The handler hears every result; a failure shows no warning.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
using ParentControlHandler = Ref<GOAction<Orvo::ParentControlResult>>;

// `password`: the code in its stored form.
void SendParentControlModify(Orvo::ParentControlMode mode, std::string password, ParentControlHandler ackHandler);
void SendParentControlRemove(ParentControlHandler ackHandler);
}
