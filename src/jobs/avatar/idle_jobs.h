// Jobs that delay another job until a character stands, walks, runs or talks, and shows no emotion.
//   JobHelper::Push(Jobs::WaitForPlayerCharacterIdleJob([SELF] { Celebrate(); }));
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"

class CharacterBase;

namespace Jobs {
Routine WaitForCharacterIdleJob(Ptr<CharacterBase> character, Routine job);
Routine WaitForCharacterIdleJob(Ptr<CharacterBase> character, Action<> job);
Routine WaitForPlayerCharacterIdleJob(Routine job);
Routine WaitForPlayerCharacterIdleJob(Action<> job);
}
