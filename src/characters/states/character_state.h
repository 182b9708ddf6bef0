#pragma once
#include "foundation/states/state_base.h"
#include "protocol/names.h"

class CharacterBase;
using Orvo::E_CHARACTER_STATE;

// Base of the states that define what a character does. Each state object is used only once:
//   character->ChangeState(New<CharacterStateSitStart>(seat, point, nullptr, nullptr));
// A warp or a new order may replace a state at any time. So Leave puts away whatever the state made the character hold.
class CharacterState : public StateBaseEx {
public:
    using enum E_CHARACTER_STATE;
    explicit CharacterState(E_CHARACTER_STATE id) : StateBaseEx(int(id)) {}
    void Setup(Ptr<CharacterBase> owner, bool withReset) {
        character = owner;
        reset = withReset;
    }
    // Only for states on a prop. Called after Leave if the next state isn't on a prop.
    virtual void OnPropAbandoned() {}

protected:
    // The three Play functions return the seconds to wait before the next clip.
    float Play(const std::string& clip);        // fades into the clip
    float PlayOnEnter(const std::string& clip); // like Play, but without a fade if the state was entered with `reset`
    float PlayAgain(const std::string& clip);   // plays the clip even if it was also the previous one

    // Waits, and then makes the character idle. Some states need nothing else:
    //   Routine Run() override { return IdleAfter(Play("pick01")); }
    Routine IdleAfter(float seconds);
    void BecomeIdle(); // must be the last step of a routine
    bool IsPlayer() const;

    Ptr<CharacterBase> character;
    bool reset = false;
};
