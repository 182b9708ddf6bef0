// Tells the player that an operation of the client has failed, and decides where the message's buttons lead.
#pragma once
#include "engine/object/obj.h"

class SystemResult;

namespace Screens {
enum class ResultAction { Default, RemainTown, BackToMyTown }; // where the player goes after closing the message

void ProcessSystemResult(Ref<SystemResult> result, ResultAction resultAction);
}
