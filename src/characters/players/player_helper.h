// Controls the player's character from scripts:
//   PlayerHelper::MoveTo(/*run=*/true, New<Reactive::TargetPos>(3, 4));
//   YIELD(PlayerHelper::WaitUntilArrive());
#pragma once
#include "characters/agents/target_base.h"
#include "characters/players/player_character.h"

namespace PlayerHelper {
Ptr<PlayerCharacter> GetPlayer(); // null: there is none, for example on the title screen
void MoveTo(bool run, Ref<Reactive::TargetBase> target, Action<> actionOnTargetReached = nullptr);
void WarpTo(Ref<Reactive::TargetBase> target);
void LookAt(bool step, Ref<Reactive::TargetBase> target); // `step`: the character takes steps while it turns
void Speak(std::string tag); // the text comes from the dialogue script that waits for this tag

// These routines run in parallel with their caller, until they end or the player leaves the town.
Ptr<Running> WaitUntilArrive();                  // also ends if the move is cancelled
Ptr<Running> SpeakAndWait(std::string tag = ""); // waits until a speech bubble closes
}
