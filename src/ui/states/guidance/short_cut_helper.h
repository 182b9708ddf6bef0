#pragma once

// Leads the player to where something is done or made.
namespace ShortCutHelper { // TODO the ways to all goals
// To the place that makes these goods; with `onlyTest` nothing happens. False: the town has no such place.
bool Stuff(int stuffRefID, bool onlyTest);
bool UiMultiTown(int townRefID, bool onlyTest); // to the HUD's button of that town
void Npc(int npcID);                            // to the NPC, or to the building in which it works
void ShowArrowAtWarp(int floor);                // to the room's exit
}
