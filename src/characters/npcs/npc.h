#pragma once
#include "characters/base/character_base.h"

// A character that the game itself steers.
class NPC : public CharacterBase {}; // TODO its record, steering by its move type, events
