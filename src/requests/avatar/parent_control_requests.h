// Requests about the parental lock on parts of the game. A failure shows no warning.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// `password`: the hash of the PIN.
Ref<NetMessageContext> SendParentControlModify(Orvo::ParentControlMode mode, std::string password);
Ref<NetMessageContext> SendParentControlRemove();
}
