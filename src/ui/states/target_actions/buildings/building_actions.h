// The steps that the actions of buildings share; shop_actions.cpp shows them in use. `tap` is the action's Context().
#pragma once
#include "ui/states/target_actions/target_action.h"

namespace BuildingActions {
using Tap = UIContextActionButton;

void PlayTouchVFX(const Tap& tap); // deselects it, and lets it flash and hop

// ---- going in
bool CanBeEntered(const InputTarget& tap); // it has a room and is open, finished and unlocked; never in the NPC town
void WalkInAndVisit(const Tap& tap);       // any building but the house

// ---- the next grade
bool CanBeUpgraded(const InputTarget& tap); // it is the player's own, open, finished and unlocked, and has a next grade
void OpenUpgradeScreen(const Tap& tap);

// ---- a broken shop or beauty shop
void DecideRepair(TargetActionBase& action, const InputTarget& tap); // a button only when it can be opened at once
void OfferOpening(const Tap& tap); // the screen that opens it, or else what the player still lacks

// ---- what takes time to build
// For anything in a scaffold whose time runs, also a ranch, a factory or a facility: the time left, and finishing now.
void ShowConstruction(const Tap& tap, DateTime buildAt);
// A tap on a building that offers nothing else. The player's own, while it is unfinished, shows its time left; when that is
// over it is locked and `sendComplete` asks the server, with what must follow any answer:
//   BuildingActions::Select(*Context(), NetworkHelper::SendAquariumComplete);
void Select(const Tap& tap, Action<Action<>> sendComplete);
}
