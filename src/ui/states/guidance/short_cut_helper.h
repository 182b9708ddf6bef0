#pragma once

// Leads the player to where something is done or made.
namespace ShortCutHelper { // TODO the ways to all goals
// To the place that makes these goods; with `onlyTest` nothing happens. False: the town has no such place.
bool Stuff(int stuffRefID, bool onlyTest);
}
