// How scripts reach the player's character:
//   PlayerHelper::MoveTo(/*run=*/true, New<Reactive::TargetPos>(3, 4));
//   YIELD(PlayerHelper::WaitUntilArrive());
#pragma once
#include "characters/agents/target_base.h"
#include "characters/players/player_character.h"

namespace PlayerHelper {
Ptr<PlayerCharacter> GetPlayer(); // null outside a town
void MoveTo(bool run, Ref<Reactive::TargetBase> target, Action<> actionOnTargetReached = nullptr);
void WarpTo(Ref<Reactive::TargetBase> target);
void LookAt(bool step, Ref<Reactive::TargetBase> target); // with `step` it turns on the spot
void Speak(std::string tag);                              // the dialogue scripts that wait for the tag say the words

// These run beside their caller, until they end or the town is left.
Ptr<Running> WaitUntilArrive();                  // or until the move is given up
Ptr<Running> SpeakAndWait(std::string tag = ""); // until a speech bubble closes
}
