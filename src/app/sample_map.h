// A town's map with nothing built on it, for a game that has a sample player and no login.
#pragma once

// Replaces the current map and creates the camera and the sky if there are none. The town then counts as loaded, and
// the player is outdoors. The owner's level decides whether the crossing and the bridges are open. Runs a few frames.
void ShowSampleMap(int mapType, int ownerLevel);
