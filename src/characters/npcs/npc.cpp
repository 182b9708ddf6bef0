#include "characters/npcs/npc.h"
#include "engine/object/component_type.h"

COMPONENT(NPC, CharacterBase)
