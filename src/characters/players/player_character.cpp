#include "characters/players/player_character.h"
#include "engine/object/component_type.h"

COMPONENT(PlayerCharacter, CharacterBase)
