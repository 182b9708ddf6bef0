#pragma once
#include "foundation/states/state_base.h"
#include "protocol/names.h"

class CharacterBase;
using Orvo::E_CHARACTER_STATE;

// Base of the things a character does. A state object serves one visit:
//   character->ChangeState(New<CharacterStateSitStart>(seat, point, nullptr, nullptr));
class CharacterState : public StateBaseEx {
public:
    using enum E_CHARACTER_STATE;
    explicit CharacterState(E_CHARACTER_STATE id) : StateBaseEx(int(id)) {}
    void Setup(Ptr<CharacterBase> owner, bool asked) {
        character = owner;
        reset = asked;
    }

protected:
    Ref<Wait> PlayClip(const std::string& clip); // YIELD(PlayClip("sit_end01")): until it has ended
    Ptr<CharacterBase> character;
    bool reset = false; // entered by a change with reset: clips start from the beginning
};
