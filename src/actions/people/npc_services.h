// What the actions on shopkeepers and their like share.
#pragma once
#include "ui/states/target_actions/target_action.h"

// An NPC in a building of the own town has the service in the list of his row.
bool OffersIndoors(const InputTarget& tap, Blueprint::Action service);

// For what an NPC does for the player in a building of the own town. The action runs at once when it is the NPC's
// default one, and has a button when the NPC's row lists it.
void DecideIndoorService(TargetActionBase& action, const InputTarget& tap, Blueprint::Action service);
