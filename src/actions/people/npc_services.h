// Shared by the actions for shopkeepers and similar NPCs.
#pragma once
#include "ui/states/target_actions/target_action.h"

// Returns true for an NPC in a building of the player's own town, if the NPC's row lists the service.
bool OffersIndoorService(const InputTarget& tap, Blueprint::Action service);

// Enables the action if an NPC in a building of the player's own town offers the service. A tap on the NPC runs it
// immediately if the service is the NPC's default. Otherwise, the action gets a button.
void DecideIndoorService(TargetActionBase& action, const InputTarget& tap, Blueprint::Action service);
