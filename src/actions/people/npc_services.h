// Shared by the actions for shopkeepers and similar NPCs.
#pragma once
#include "ui/states/target_actions/target_action.h"

// Returns true for an NPC in a building of the player's own town, if the NPC's row lists the service.
bool OffersIndoorService(const InputTarget& tap, Blueprint::Action service);

// Use this in Decide for services of NPCs in the buildings of the player's own town. The action runs immediately if it
// is the NPC's default, and has a button if the NPC's row lists it.
void DecideIndoorService(TargetActionBase& action, const InputTarget& tap, Blueprint::Action service);
