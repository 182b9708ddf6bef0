// Jobs that delay another job while a character is busy. Characters aren't busy while they only stand, walk, run or
// talk, unless they are showing an emotion.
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
