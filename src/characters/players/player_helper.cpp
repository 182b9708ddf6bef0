/*
 * Passes the orders of scripts on to the AvatarManager and the event system, and provides routines
 * to wait for their outcome. The orders themselves return nothing to wait for, so a script that
 * depends on the arrival has to yield to WaitUntilArrive after MoveTo.
 */
#include "characters/players/player_helper.h"
#include "characters/agents/event_poll.h"
#include "characters/agents/nt_agent_helper.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"

namespace PlayerHelper {
Ptr<PlayerCharacter> GetPlayer() { return AvatarManager::Instance().GetPlayerCharacter(); }

void MoveTo(bool run, Ref<Reactive::TargetBase> target, Action<> actionOnTargetReached) {
    AvatarManager::Instance().SetPlayerMoveTo(run, target, actionOnTargetReached);
}

void WarpTo(Ref<Reactive::TargetBase> target) { AvatarManager::Instance().SetPlayerWarpTo(target); }

void LookAt(bool step, Ref<Reactive::TargetBase> target) { AvatarManager::Instance().SetPlayerLookAt(step, target); }

void Speak(std::string tag) { WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_SPEAK, {tag}); }

Ptr<Running> WaitUntilArrive() {
    // A missing player counts as arrived, so the script isn't held up.
    return NTAgentHelper::WaitUntil([player = GetPlayer()] { return !player || !player->IsOnItsWay(); });
}

Ptr<Running> SpeakAndWait(std::string tag) {
    Speak(tag);
    // The poll is created once, when the wait is set up, and each check asks that same poll.
    return NTAgentHelper::WaitUntil(
        [closed = EventPoll::For({E_WIDGET_EVENT::NPC_SPEAK_CLOSE})] { return closed->Caught(); });
}
}
