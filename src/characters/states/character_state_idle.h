#pragma once
#include "characters/states/character_state.h"

class CharacterStateIdle : public CharacterState { // TODO idle clips
public:
    CharacterStateIdle() : CharacterState(IDLE) {}
};
