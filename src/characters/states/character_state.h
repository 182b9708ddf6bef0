#pragma once
#include "foundation/states/state_base.h"
#include "protocol/names.h"

class CharacterBase;
using Orvo::E_CHARACTER_STATE;

// Base of the things a character does. A state object serves one visit:
//   character->ChangeState(New<CharacterStateSitStart>(seat, point, nullptr, nullptr));
// Any state may be replaced at any time, by a warp or a new order: what it takes into its hands it puts away in Leave.
class CharacterState : public StateBaseEx {
public:
    using enum E_CHARACTER_STATE;
    explicit CharacterState(E_CHARACTER_STATE id) : StateBaseEx(int(id)) {}
    void Setup(Ptr<CharacterBase> owner, bool asked) {
        character = owner;
        reset = asked;
    }
    // Of a state on a prop: comes after Leave when the next state is on none.
    virtual void OnPropAbandoned() {}

protected:
    // These give the time after which the next clip should be asked for.
    float Play(const std::string& clip);        // fades into it
    float PlayOnEnter(const std::string& clip); // at once, when the state was entered with reset
    float PlayAgain(const std::string& clip);   // also when it was the last one

    Routine IdleAfter(float seconds); // a whole state: Routine Run() override { return IdleAfter(Play("pick01")); }
    void BecomeIdle();                // nothing may follow in a routine
    bool IsPlayer() const;

    Ptr<CharacterBase> character;
    bool reset = false;
};
