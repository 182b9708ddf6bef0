// What the player sees of a failed step of the client, and where its buttons lead.
#pragma once
#include "engine/object/obj.h"

class SystemResult;

namespace Screens {
enum class ResultAction { Default, RemainTown, BackToMyTown }; // where the player goes when he has closed the message

void ProcessSystemResult(Ref<SystemResult> result, ResultAction resultAction);
}
