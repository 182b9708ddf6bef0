// Changing clothes and tools, and the poses in the beauty shop.
#pragma once
#include "characters/states/character_state.h"

class CharacterStateChangePart final : public CharacterState {
public:
    CharacterStateChangePart() : CharacterState(CHANGE_PART) {}
    Routine Run() override { return IdleAfter(PlayOnEnter("change01")); }
};

class CharacterStateEquip final : public CharacterState {
public:
    CharacterStateEquip() : CharacterState(EQUIP) {}
    Routine Run() override;
};

class CharacterStateEquipRelease final : public CharacterState {
public:
    CharacterStateEquipRelease() : CharacterState(EQUIP_RELEASE) {}
    Routine Run() override { return IdleAfter(PlayAgain("chang01")); }
};

class CharacterStateStorage final : public CharacterState {
public:
    CharacterStateStorage() : CharacterState(STORAGE) {}
    Routine Run() override { return IdleAfter(Play("storage01")); }
};

// The hair designer stands idle until the state is changed.
class CharacterStateHairCut final : public CharacterState {
public:
    CharacterStateHairCut() : CharacterState(HAIR_CUT) {}
    void Enter() override { Play("idle01"); }
};

// Waits in the hair designer's chair. The state follows a sitting state on the same seat.
class CharacterStateBeautyWait final : public CharacterState {
public:
    CharacterStateBeautyWait() : CharacterState(BEAUTY_WAIT) {}
    void Enter() override { Play("beauty_wait01"); }
};
