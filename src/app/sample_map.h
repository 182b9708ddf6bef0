// A town's map with nothing built on it, for a game that has a sample player and no login.
#pragma once

// Replaces the map that is shown, and makes camera and sky when there are none. The town counts as loaded and outdoors,
// and the owner's level opens crossing and bridges. Takes a few frames.
void ShowSampleMap(int mapType, int ownerLevel);
