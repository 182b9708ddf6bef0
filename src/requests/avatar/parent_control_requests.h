// The lock that parents put on parts of the game. A failure shows no warning.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// `password`: the code in its stored form.
Ref<NetMessageContext> SendParentControlModify(Orvo::ParentControlMode mode, std::string password);
Ref<NetMessageContext> SendParentControlRemove();
}
