// Jobs that hold another one back until a character stands, walks, runs or talks, and shows no emotion.
//   JobHelper::Push(Jobs::WaitForPlayerCharacterIdleJob(LambdaJob([SELF] { Celebrate(); })));
#pragma once
#include "engine/routine/routine.h"

class CharacterBase;

namespace Jobs {
Routine WaitForCharacterIdleJob(Ptr<CharacterBase> character, Routine job);
Routine WaitForPlayerCharacterIdleJob(Routine job);
}
